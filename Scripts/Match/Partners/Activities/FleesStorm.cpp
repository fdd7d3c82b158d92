#include "FleesStorm.h"

// Where the partner was going anyway may do.
bool FleesStorm::Act() {
    if (!_he.storm.DrivesOn(_he.Place())) return false;
    if (!_refuge) _refuge = _he.feet.Goal();
    const bool isBad = !StormWatch::IsRefuge(*_refuge) && Time::Now() > _seeksAgain;
    if (_he.feet.IsNear(*_refuge) || _he.feet.IsLost() || isBad) SeekRefuge();
    if (_he.senses.Foe()) _he.feet.GoTo(*_refuge);
    else _he.GoOn(*_refuge);
    return true;
}

// Not every place of the next circle can be reached.
void FleesStorm::SeekRefuge() {
    constexpr double often = 1;
    constexpr int tries = 6;
    _seeksAgain = Time::Now() + often;
    _he.feet.SetOff();
    int tried = 0;
    do _refuge = _he.feet.ReachableNear(StormWatch::SomewhereSafe(_he.Place()));
    while (++tried < tries && !StormWatch::IsRefuge(*_refuge));
}
