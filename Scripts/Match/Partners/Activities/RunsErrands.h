#pragma once
#include "Activity.h"

// Fetches what lies about, and breaks what he can craft something of. Crafting is done in passing.
class RunsErrands : public Activity {
public:
    using Activity::Activity;
    bool Act() override;
    Interruption Interrupts() const override { return Interruption::OtherGoal; }
    void Interrupt(Interruption by) override;

private:
    Scavenger _finds;
    int _errand = Scavenger::Nothing;  // the thing that he goes for
    double _thinksAgain = 0;           // about it
    double _givesUp = 0;               // if he doesn't have it by then

    void Choose();
    void SetOff(const Scavenger::Thing& thing);
};
