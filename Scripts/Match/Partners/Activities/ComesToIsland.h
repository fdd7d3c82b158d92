#pragma once
#include "Activity.h"
#include "Skydiver.h"

// From the carrier down to where weapons lie.
class ComesToIsland : public Activity {
public:
    explicit ComesToIsland(Partner& he) : Activity(he), _dive(he.body) {}
    bool Act() override;
    Interruption Interrupts() const override { return Interruption::OtherGoal; }

private:
    Skydiver _dive;
};
