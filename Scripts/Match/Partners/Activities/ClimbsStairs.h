#pragma once
#include "Activity.h"

// Stairs of the partner's own, where he doesn't get ahead.
class ClimbsStairs : public Activity {
public:
    using Activity::Activity;
    bool Act() override;
    Interruption Interrupts() const override { return Interruption::Moment; }
};
