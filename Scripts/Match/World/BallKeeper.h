#pragma once
#include "Engine/Engine.h"

// Sees to it that a ball lies at its place, or that somebody plays with it. One that is lost comes back after a while.
class BallKeeper : public Component {
    std::string item = "BR_Weapon_2";

    void OnFirstRun() override { Start(Watch()); }
    Routine Watch();
    bool IsAtHand() const;  // somebody has it, or can take it
    bool LiesNear() const;  // thrown, and for its thrower alone

    DESCRIBE(BallKeeper, (Component), (), (item))
};
