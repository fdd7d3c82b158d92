/*
 * Keeps the partner standing and building while a block is unfinished.
 */
#include "FinishesBlock.h"

bool FinishesBlock::Act() {
    if (!_he.bricks.IsBuilding()) return false;
    _he.feet.Stand();
    _he.bricks.GoOn(_he.hands);
    return true;
}
