#pragma once
#include "Activity.h"

// Stays where the partner is for a moment, and looks about.
class Rests : public Activity {
public:
    using Activity::Activity;
    bool Act() override;
    Interruption Interrupts() const override { return Interruption::Moment; }
};
