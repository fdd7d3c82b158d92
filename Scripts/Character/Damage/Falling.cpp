/*
 * Makes a speed from the direction away from the hit, of which only the level part counts, and
 * from the weapon and its damage.
 */
#include "Falling.h"

#include "Engine/Data/GameData.h"
#include "Engine/Maths/Numbers.h"

bool Falling::IsBlast(const std::string& weapon) { return GameData::Text(weapon, "AnimationDeath") == "ExplosionDead"; }
Vector3 Falling::PushOf(const std::string& weapon, float damage, const Vector3& away) {
    constexpr float weakest = 1.5f, strongest = 5, perPoint = 0.06f, blast = 5, lift = 6;
    const Vector3 way = Vector3{away.x, 0, away.z}.Normalized();
    if (IsBlast(weapon)) return way * blast + Vector3::Up * lift;
    // 40 points give 2.4; up to 25 it stays at 1.5, and from about 84 on at 5.
    return way * Clamp(damage * perPoint, weakest, strongest);
}
