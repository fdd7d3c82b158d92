/*
 * Keeps the partner walking from goal to goal. Act rests and chooses anew when he arrives or is
 * lost; Choose leads him toward others if WhereOthersAre names a place, else toward safety, and
 * checks the way against the storm.
 */
#include "Roams.h"

void Roams::Interrupt(Interruption by) {
    // A short interruption keeps the goal, so he walks on to it afterwards.
    if (by != Interruption::Moment) _goal.reset();
}

bool Roams::Act() {
    const bool isThere = _goal && (_he.feet.IsNear(*_goal) || _he.feet.IsLost());
    // With full courage he rests 0.5 to 1 second, with none up to 4.
    if (isThere) _he.rests = Time::Now() + Random::Between(0.5f, 1 + 3 * (1 - _he.temper.courage));
    if (isThere || !_goal) {
        _he.feet.SetOff();
        _goal = Choose();
    }
    if (!isThere) _he.GoOn(*_goal);
    return true;
}

Vector3 Roams::Choose() const {
    constexpr float walk = 50;
    const auto level = [](const Vector3& way) { return Vector3{way.x, 0, way.z}; };
    const Vector3 here = _he.Place();
    const Vector3 toward = level(WhereOthersAre().value_or(StormWatch::SomewhereSafe(here)) - here);
    const Vector3 aside = level(Random::InSphere()) * (walk / 2);
    // Others 120 meters away draw him 50 meters nearer, those 20 meters away the whole 20; the
    // step aside keeps the way from being straight.
    const Vector3 ahead = toward.Normalized() * std::min(toward.Length(), walk);
    const Vector3 goal = _he.feet.ReachableNear(here + aside + ahead);
    return _he.storm.Allows(here, goal) ? goal : _he.feet.ReachableNear(StormWatch::SomewhereSafe(here));
}

// Whoever has met nobody for long goes where he hears them, and in the
// end they look for each other, whatever they have in their hands.
std::optional<Vector3> Roams::WhereOthersAre() const {
    if (_he.temper.patience <= 0) return {};
    // _he.met is renewed while he sees a foe, so his patience counts from the last meeting.
    const bool longsForThem = Arsenal::IsArmed() && Time::Now() >= _he.met + _he.temper.patience;
    if (!longsForThem && !Partner::IsLate()) return {};
    const Vector3 here = _he.Place();
    std::optional<Vector3> nearest;
    for (const Ref<TargetableObject>& one : TargetableObject::All()) {
        const Vector3 place = one->Object()->Position();
        const bool isNearer = !nearest || Vector3::Distance(place, here) < Vector3::Distance(*nearest, here);
        if (one->Object() != _he.body->Object() && one->IsEnemy() && isNearer) nearest = place;
    }
    return nearest;
}
