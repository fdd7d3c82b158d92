#pragma once
#include "Activity.h"

// To a place well inside the next circle, in time.
class FleesStorm : public Activity {
public:
    using Activity::Activity;
    bool Act() override;
    Interruption Interrupts() const override { return Interruption::Danger; }
    void Interrupt(Interruption) override { _refuge.reset(); }

private:
    std::optional<Vector3> _refuge;
    double _seeksAgain = 0;  // not before that

    void SeekRefuge();
};
