#pragma once
#include "ElementPlace.h"

// Whether an element may stand somewhere: nothing else goes through it. It is asked for a bit less than its own size,
// as neighbors touch each other. The land forbids nothing; zones where nobody builds do, and all that lies behind them.
class CrossCollider {
public:
    static bool IsFree(const PlacedElement& element, const std::vector<PlacedElement>& others);
};
