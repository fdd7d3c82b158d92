#include "Ground.h"

#include "Engine/Drawing/Surroundings.h"
#include "Engine/Models/Surfaces.h"

// Things say it in their tag, maps by their tiles.
std::string Ground::MaterialOf(const Hit& hit) {
    if (hit.object->Tag() != "Untagged") return hit.object->Tag();
    std::string material;
    const SceneObject& object = *hit.object;
    if (const Ref<Model> model = object.Get<Model>(); model && model->Data())
        material = Surfaces::MaterialAt(*model->Data(), object.ToLocal(hit.point), object.DirectionToLocal(hit.normal));
    if (!material.empty()) return material;
    return hit.normal.y > 0.6f ? "path" : "plaster";
}

std::string Ground::Below(const Vector3& feet) {
    constexpr float above = 0.3f, reach = 1;
    if (feet.y < Surroundings::OfScene().waterLevel) return "water";
    const std::optional<Hit> ground =
        Physics::Ray(feet + Vector3::Up * above, -Vector3::Up, reach, Physics::Usual.Without(24));
    return ground ? MaterialOf(*ground) : "path";
}
