#pragma once
#include "Activity.h"

// Goes round the place where somebody is whom he looks for, until he sees him.
class LooksForSomebody : public Activity {
public:
    using Activity::Activity;
    bool Act() override;
    Interruption Interrupts() const override { return Interruption::OtherGoal; }

private:
    Vector3 _goal;
    double _thinksAgain = 0;  // on a long way: another one may be nearer now

    std::optional<Vector3> Choose(bool isThere) const;
};
