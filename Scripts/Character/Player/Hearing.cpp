#include "Hearing.h"

#include "Walls.h"

// A step sounds on its floor and a bullet at its wall, not behind them.
bool Hearing::IsBehindWall(const Vector3& ears, const Vector3& place) {
    constexpr float above = 0.5f, before = 0.6f;
    const Vector3 way = place + Vector3::Up * above - ears;
    const float length = way.Length() - before;
    const auto isWall = [](const Hit& hit) { return !hit.collider->IsTrigger() && !hit.collider->Body(); };
    return length > 0 && std::ranges::any_of(Physics::RayAll(ears, way.Normalized(), length, Walls::Layers()), isWall);
}
