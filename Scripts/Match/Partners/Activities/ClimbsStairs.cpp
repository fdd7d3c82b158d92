/*
 * Begins stairs in the direction a stopped partner is heading, if his temper and the bricklayer
 * allow it.
 */
#include "ClimbsStairs.h"

bool ClimbsStairs::Act() {
    constexpr double again = 10;
    if (!_he.feet.IsStopped() || _he.temper.building <= 0 || !_he.bricks.MayBuild(Bricklayer::Stairs)) return false;
    _he.bricks.Pause(again);
    _he.bricks.Begin(Bricklayer::Stairs, _he.feet.Heading());
    Partner::Tell("builds stairs");
    return true;
}
