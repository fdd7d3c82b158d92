#pragma once
#include "Activity.h"

// After whoever has just gone behind something.
class ThrowsGrenades : public Activity {
public:
    using Activity::Activity;
    bool Act() override;
    Interruption Interrupts() const override { return Interruption::Moment; }

private:
    double _throws = 0;  // the grenade in his hand

    bool TakeOne();
    void Aim(const Vector3& place) const;
};
