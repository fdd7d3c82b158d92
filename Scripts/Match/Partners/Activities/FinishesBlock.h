#pragma once
#include "Activity.h"

// What the partner has begun to build keeps his hands busy until it stands.
class FinishesBlock : public Activity {
public:
    using Activity::Activity;
    bool Act() override;
    Interruption Interrupts() const override { return Interruption::Moment; }
};
