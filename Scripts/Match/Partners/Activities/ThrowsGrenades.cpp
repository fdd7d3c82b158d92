/*
 * Takes a grenade when there is a suspicion but no foe, holds it for 0.9 seconds while the hands
 * follow the suspicion, then throws. TakeOne starts the clock that Act waits for; with the grenade
 * in hand its conditions aren't asked again.
 */
#include "ThrowsGrenades.h"

bool ThrowsGrenades::Act() {
    if (!_he.arsenal.HoldsGrenade() && !TakeOne()) return false;
    if (_he.senses.Suspicion()) Aim(*_he.senses.Suspicion());
    _he.feet.Stand();
    if (Time::Now() > _throws) _he.arsenal.Throw();
    return true;
}

bool ThrowsGrenades::TakeOne() {
    constexpr float near = 9, far = 26;  // meters
    constexpr double holds = 0.9;
    const std::optional<Vector3>& place = _he.senses.Suspicion();
    if (!place || _he.senses.Foe() || _he.plan != Partner::Plan::Fight || !_he.arsenal.MayThrow()) return false;
    const float away = Vector3::Distance(*place, _he.body->EyePosition());
    // Drawn anew at each call: with a courage of 0.8 it passes about 4 times in 10.
    if (away < near || away > far || Random::Share() > _he.temper.courage / 2) return false;
    _he.arsenal.HoldGrenade();
    _throws = Time::Now() + holds;
    return true;
}

// It flies higher the farther he is.
void ThrowsGrenades::Aim(const Vector3& place) const {
    constexpr float flat = 11, degreesEach = 1.9f;  // meters that it flies when thrown straight ahead
    const Vector3 way = place - _he.body->EyePosition();
    // For 21 m he aims (21 - 11) * 1.9 = 19 degrees up, for 9 m about 4 down. How high the place
    // lies doesn't count.
    const float rise = (Vector3{way.x, 0, way.z}.Length() - flat) * degreesEach;
    _he.hands.Turn(Quaternion::Euler(-rise, Quaternion::Look(way).EulerAngles().y, 0) * Vector3::Forward);
}
