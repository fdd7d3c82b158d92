#pragma once
#include "Activity.h"

// Among the others, until the carrier comes.
class Strolls : public Activity {
public:
    explicit Strolls(Partner& he) : Activity(he), _home(he.Place()), _goal(_home) {}
    bool Act() override;
    Interruption Interrupts() const override { return Interruption::OtherGoal; }

private:
    const Vector3 _home;  // where he began
    Vector3 _goal;

    void Arrive();
};
