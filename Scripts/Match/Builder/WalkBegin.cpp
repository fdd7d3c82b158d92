#include "WalkBegin.h"

#include <algorithm>

#include "BuiltMap.h"
#include "Engine/Engine.h"
#include "Land.h"
#include "TerrainController.h"

static constexpr float reach = BuiltMap::Edge - 3;  // he doesn't begin at the water

static bool HasRoom(const Vector3& feet) {
    const std::vector<Ref<Collider>> inTheWay = Physics::OverlapBox(feet + Vector3::Up, {0.4f, 0.85f, 0.4f});
    return std::ranges::all_of(inTheWay, [](const Ref<Collider>& one) { return one->IsTrigger(); });
}

static Vector3 Seen() {
    const Vector2 middle{0.35f, 0.45f};  // the palette covers the right side
    const Ref<Camera> eye = Camera::Main();
    if (!eye) return {};
    const Ray ray = eye->ViewportRay(middle);
    const std::optional<Hit> hit = Physics::Ray(ray.origin, ray.direction);
    return hit ? hit->point + hit->normal * 0.5f : Vector3();
}

Vector3 WalkBegin::Find() {
    constexpr float above = 0.5f, step = 1.5f, farthest = 60, dry = 0.3f;
    constexpr int ways = 12;
    const float sea = TerrainController::instance->SeaLevel();
    const Vector3 seen = Seen(), middle{Clamp(seen.x, -reach, reach), seen.y, Clamp(seen.z, -reach, reach)};
    for (float distance = 0; distance < farthest; distance += step)
        for (int way = 0; way < (distance > 0 ? ways : 1); way++) {
            const Vector3 place = middle + Quaternion::Euler({0, 360.f / ways * float(way), 0}) * Vector3::Forward * distance;
            if (std::abs(place.x) > reach || std::abs(place.z) > reach) continue;
            const std::optional<Vector3> ground = Land::Below(place + Vector3::Up * above);
            if (ground && ground->y > sea + dry && HasRoom(*ground)) return *ground;
        }
    return Land::Below({0, 100, 0}).value_or(Vector3());  // on the highest roof, if all is built up
}
