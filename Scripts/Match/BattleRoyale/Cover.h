#pragma once
#include "ZonePlan.h"

// What a circle of the storm offers to those who fight in it: the share of its ground from which one can step behind
// something. The sea and a bare meadow have none.
class Cover {
public:
    static float ShareOf(const ZoneCycles& circle);
};
