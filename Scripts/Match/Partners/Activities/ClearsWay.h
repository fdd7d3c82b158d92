#pragma once
#include "Activity.h"

// A crate may fill a doorway or the foot of its stairs. One that still stands
// after a while may be behind a wall: then he has as long for another way.
class ClearsWay : public Activity {
public:
    using Activity::Activity;
    bool Act() override;
    Interruption Interrupts() const override { return Interruption::Moment; }

private:
    int _hurdle = Scavenger::Nothing;  // the thing that keeps him from going on,
    double _clears = 0;                // and until when he breaks it
};
