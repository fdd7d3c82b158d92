/*
 * Leaves the ride and the fall to the skydiver and declines in other stages; without patience,
 * courage counts as 0.
 */
#include "ComesToIsland.h"

bool ComesToIsland::Act() {
    const float courage = _he.temper.patience > 0 ? _he.temper.courage : 0;
    const Partner::Stage stage = Partner::Now();
    if (stage == Partner::Stage::Carrier) _dive.Ride(courage);
    else if (stage == Partner::Stage::Fall) _dive.Fall(courage, _he.hands);
    else return false;
    return true;
}
