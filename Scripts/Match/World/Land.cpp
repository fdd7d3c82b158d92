/*
 * Finds ground by casting a ray straight down from the given place, so callers must start above
 * what they look for. DryBelow drops ground too close to the water, and IsDryAround asks it at
 * eight points on a circle.
 */
#include "Land.h"

#include "Engine/Drawing/Surroundings.h"
#include "Walls.h"

// Triggers are nothing to stand on.
std::optional<Vector3> Land::Below(const Vector3& place) {
    for (const Hit& hit : Physics::RayAll(place, -Vector3::Up, Physics::Unlimited, Walls::Layers()))
        if (!hit.collider->IsTrigger()) return hit.point;
    return {};
}
std::optional<Vector3> Land::DryBelow(const Vector3& place) {
    constexpr float dry = 0.3f;  // meters above the sea
    const std::optional<Vector3> ground = Below(place);
    // Strictly more: with the water at 0, ground at exactly 0.3 counts as sea.
    return ground && ground->y > Surroundings::OfScene().waterLevel + dry ? ground : std::nullopt;
}
bool Land::IsDryAround(const Vector3& place) {
    constexpr float wide = 3, sky = 100;  // meters
    constexpr int directions = 8;
    for (int i = 0; i < directions; i++) {
        const Quaternion turn = Quaternion::Euler(0, 360.f / directions * float(i), 0);
        if (!DryBelow(place + turn * Vector3::Forward * wide + Vector3::Up * sky)) return false;
    }
    return true;
}
