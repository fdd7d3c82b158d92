/*
 * Keeps the partner standing and looking about until his time of rest is over.
 */
#include "Rests.h"

bool Rests::Act() {
    if (Time::Now() >= _he.rests) return false;
    _he.StandAndLook();
    return true;
}
