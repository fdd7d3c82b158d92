#pragma once
#include "Activity.h"

// Whoever dares goes where he hears something, at once; but a person who fights already is left to whom he fights. Whom
// he fought himself he runs after, unless he is badly hurt.
class FollowsSound : public Activity {
public:
    using Activity::Activity;
    bool Act() override;
    Interruption Interrupts() const override { return Interruption::OtherGoal; }
    void Interrupt(Interruption by) override;

private:
    std::optional<Vector3> _goal;
    bool _heeds = false;  // has made up his mind about what he hears

    bool Dares(const Vector3& sound);
};
