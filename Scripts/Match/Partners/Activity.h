#pragma once
#include "Partner.h"

// Something that a partner does, with its own times and its own goal. In each frame the first one in his list that has
// something to do acts (PartnerMind.cpp): what is urgent stands before what can wait.
class Activity {
public:
    // How far somebody is taken away from what he was about.
    enum class Interruption { Moment, Danger, OtherGoal };

    explicit Activity(Partner& he) : _he(he) {}
    virtual ~Activity() = default;
    Activity(const Activity&) = delete;

    virtual bool Act() = 0;  // for one frame; answers whether there was something to do
    virtual Interruption Interrupts() const = 0;
    // Another one begins. Whoever does nothing here goes on afterwards as if nothing had been.
    virtual void Interrupt(Interruption) {}

protected:
    Partner& _he;
};
