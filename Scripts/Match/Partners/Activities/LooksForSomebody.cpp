#include "LooksForSomebody.h"

bool LooksForSomebody::Act() {
    constexpr double often = 8;  // longer than it takes to know that he is lost
    const bool isThere = _he.feet.IsNear(_goal) || _he.feet.IsLost();
    if (_he.searches && !isThere && Time::Now() < _thinksAgain) {
        _he.GoOn(_goal);
        return true;
    }
    _thinksAgain = Time::Now() + often;
    const std::optional<Vector3> place = Choose(_he.searches && isThere);
    const bool wasSearching = std::exchange(_he.searches, place.has_value());
    if (!place) return false;
    if (!wasSearching) Partner::Tell("looks for somebody");
    else if (isThere) _he.rests = Time::Now() + Random::Between(0.4f, 1.2f);
    _he.feet.SetOff();
    _goal = _he.feet.ReachableNear(*place);
    return true;
}

// The last one who is out there has to come in: that is where he waits.
std::optional<Vector3> LooksForSomebody::Choose(bool isThere) const {
    constexpr float first = 8, then = 3;  // meters
    std::optional<Vector3> place;
    if (_he.SeeksOthers()) place = _he.wanted.ToSearch(isThere ? then : first);
    const auto mayGo = [&] { return StormWatch::IsInSight(*place) || _he.storm.Allows(_he.Place(), *place); };
    if (place && _he.wanted.IsLast() && !mayGo()) place = StormWatch::RefugeNearest(*place);
    return place && mayGo() ? place : std::nullopt;
}
