/*
 * Moves a crab one physics step at a time: Way gives its velocity, first the fading rise and then
 * the glide, and Meets looks along that step before it is made. It bursts on coming close to the
 * player once it glides, on hitting something solid that is not of its own side, or when shot
 * after its first second. The parachute, once open, stays open.
 */
#include "ParaHamster.h"

#include "Boss.h"
#include "ConfigurationValues.h"
#include "Drone.h"
#include "Life.h"
#include "Weapon.h"

Ref<ParaHamster> ParaHamster::Make(const Vector3& place, const Quaternion& rotation, float damage, int owner) {
    const Ref<SceneObject> made = Copy("Story/ParaHamster", At(place, rotation));
    if (!made) return {};
    const Ref<ParaHamster> crab = made->Get<ParaHamster>();
    crab->damage = damage;
    crab->owner = owner;
    return crab;
}

void ParaHamster::OnActivated() {
    allInScene.push_back(this);
    const float ofServer = ConfigurationValues::GetValue<float>("CharacterSpeedCoeff");
    if (ofServer <= 0) Log::Warning("The configuration has no CharacterSpeedCoeff: crabs glide at their usual speed");
    else {
        // Rise and braking scale together, so the rise lasts as long as before and only goes
        // higher: with 7 and 7 it takes a second, and with a factor of 2, so 14 and 14, still one.
        speed *= ofServer;
        speedUp *= ofServer;
        slowDown *= ofServer;
    }
    _moods->Show("rising");
}

void ParaHamster::OnPhysicsStep() {
    constexpr float turns = 3;  // shares of the way in a second
    const Vector3 way = Way();
    if (Meets(way * Time::PhysicsStep)) return Boom();
    Object()->SetPosition(Object()->Position() + way * Time::PhysicsStep);
    const Vector3 level{way.x, 0, way.z};
    if (level.Length() <= 0.1f) return;
    const Quaternion ahead = Quaternion::Look(level);
    Object()->SetRotation(Quaternion::Slerp(Object()->Rotation(), ahead, turns * Time::PhysicsStep));
}

// Up as it was thrown; then to the player, the lower the nearer it is to him, so that it comes from before and not from
// above. Each of a swarm has a way of its own.
Vector3 ParaHamster::Way() {
    constexpr float chest = 1.1f, slope = 0.45f, highest = 14, sinks = 2.4f, lifts = 1.5f, straight = 25;
    if (speedUp > 0) {
        speedUp -= slowDown * Time::PhysicsStep;
        return Vector3::Up * std::max(speedUp, 0.f);
    }
    if (!std::exchange(parashute, true)) _moods->Show("gliding");
    const Ref<SceneObject>& me = Life::Mine().body;
    if (!me) return Vector3::Up * -sinks;
    const Vector3 way = me->Position() + Vector3::Up * chest - Object()->Position(), level{way.x, 0, way.z};
    const float away = level.Length();
    // It seeks a height above the chest of 0.45 for each meter away. At 20 meters that is 9; a
    // crab 12 above gets -3, held to -2.4 a second.
    const float up = way.y + std::min(away * slope, highest);
    // Nearly overhead it hardly moves ahead and sinks instead: full speed up to a steepness of
    // 0.6, a tenth of it from 1.5 on.
    const float steep = -way.y / std::max(away, 0.1f);
    // The detour fades over the last 25 meters, so that it still arrives.
    const Vector3 ahead = Quaternion::Euler(0, _aside * Clamp01(away / straight), 0) * level.Normalized();
    return ahead * (speed * Clamp(1.6f - steep, 0.1f, 1.f)) + Vector3::Up * Clamp(up, -sinks, lifts);
}

// Those who have sent it and its like let it through.
bool ParaHamster::Meets(const Vector3& way) const {
    constexpr float wide = 0.25f, touches = 1.5f;
    const Ref<SceneObject>& me = Life::Mine().body;
    const Vector3 here = Object()->Position();
    const float step = way.Length();
    if (parashute && me && Vector3::Distance(me->Position() + Vector3::Up, here) < touches) return true;
    const std::optional<Hit> hit = Physics::SphereCast(here, wide, way.Normalized(), step, Weapon::LayersToHit());
    if (!hit || hit->collider->IsTrigger()) return false;
    return !hit->object->GetAbove<ParaHamster>() && !hit->object->GetAbove<Boss>() && !hit->object->GetAbove<Drone>();
}

void ParaHamster::Hitted(float& much, const Vector3&) {
    if (Time::Now() < _born + 1) much = 0;
    else Boom();
}
