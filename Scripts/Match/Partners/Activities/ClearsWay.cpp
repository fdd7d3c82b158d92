/*
 * Has a stopped partner break the nearest hurdle for up to 12 seconds, unless he has a foe.
 */
#include "ClearsWay.h"

bool ClearsWay::Act() {
    constexpr double longest = 12;
    if (_he.senses.Foe()) return false;
    if (_he.feet.IsStopped() && Time::Now() > _clears) {
        const int nearest = Scavenger::ToBreakAt(_he.Place());
        // The same thing twice running is passed over, and may be chosen again 12 seconds later.
        _hurdle = nearest == _hurdle ? Scavenger::Nothing : nearest;
        _clears = Time::Now() + longest;
    }
    const Scavenger::Thing* const hurdle = Time::Now() < _clears ? Scavenger::Find(_hurdle) : nullptr;
    if (hurdle) _he.Break(*hurdle);
    return hurdle;
}
