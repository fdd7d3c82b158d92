#pragma once
#include "Activity.h"

// From place to place, when there is nothing better: at the end to the others, else to where it stays safe.
class Roams : public Activity {
public:
    explicit Roams(Partner& he) : Activity(he), _goal(he.Place()) {}
    bool Act() override;
    Interruption Interrupts() const override { return Interruption::OtherGoal; }
    void Interrupt(Interruption by) override;

private:
    std::optional<Vector3> _goal;

    Vector3 Choose() const;
    std::optional<Vector3> WhereOthersAre() const;
};
