/*
 * Names the material at a point that was hit, or under somebody's feet; the second finds its hit
 * with a ray and hands it to the first.
 */
#include "Ground.h"

#include "Engine/Drawing/Surroundings.h"
#include "Engine/Models/Surfaces.h"

// Things say it in their tag, maps by their tiles.
std::string Ground::MaterialOf(const Hit& hit) {
    if (hit.object->Tag() != "Untagged") return hit.object->Tag();
    std::string material;
    if (const Ref<Model> model = hit.object->GetBelow<Model>(); model && model->Data()) {
        const SceneObject& look = *model->Object();
        material = Surfaces::MaterialAt(*model->Data(), look.ToLocal(hit.point), look.DirectionToLocal(hit.normal));
    }
    if (!material.empty()) return material;
    // With neither tag nor tile, the slope decides: up to about 53 degrees from level it counts as
    // floor.
    return hit.normal.y > 0.6f ? "path" : "plaster";
}

std::string Ground::Below(const Vector3& feet) {
    constexpr float above = 0.3f, reach = 1;
    if (feet.y < Surroundings::OfScene().waterLevel) return "water";
    // Starting 0.3 above the feet, the ray still finds a floor they have sunk into, and ends 0.7
    // below them.
    const std::optional<Hit> ground =
        Physics::Ray(feet + Vector3::Up * above, -Vector3::Up, reach, Physics::Usual.Without(24));
    return ground ? MaterialOf(*ground) : "path";
}
