/*
 * Sends the partner toward a sound he suspects and keeps him going until he is near it or lost.
 */
#include "FollowsSound.h"

void FollowsSound::Interrupt(Interruption by) {
    if (by != Interruption::Moment) _goal.reset();
}

bool FollowsSound::Act() {
    if (_goal && !_he.feet.IsNear(*_goal) && !_he.feet.IsLost()) {
        _he.GoOn(*_goal);
        return true;
    }
    _goal.reset();
    const std::optional<Vector3>& sound = _he.senses.Suspicion();
    if (!sound || _he.hasLostFoe) _heeds = false;
    // _heeds is set before Dares draws its chance, so he decides once about a sound, not anew at
    // every call. Silence or a foe just lost lets him decide again.
    if (!sound || !_he.SeeksOthers() || std::exchange(_heeds, true) || !Dares(*sound)) return false;
    _he.feet.SetOff();
    _goal = _he.feet.ReachableNear(*sound);
    Partner::Tell("follows a sound");
    return true;
}

bool FollowsSound::Dares(const Vector3& sound) {
    constexpr float hurt = 0.35f;  // a share of his health
    const float courage = _he.temper.courage;
    const bool chases = std::exchange(_he.hasLostFoe, false) && _he.body->life->HealthLeft() > hurt;
    // A courage of 0.5 gives a chance of 0.25.
    const bool isCurious = Random::Share() < courage * courage && !_he.wanted.IsInCompany(sound);
    return (chases || isCurious) && _he.storm.Allows(_he.Place(), sound);
}
