#pragma once
#include "Engine/Engine.h"

// Sees to it that a ball lies at its place, or that somebody plays with it. One that is lost comes back after a while.
class BallKeeper : public Component {
    std::string item = "BR_Weapon_2";

    void OnFirstRun() override { Start(Watch()); }
    Routine Watch();
    bool IsSomewhere() const;

    DESCRIBE(BallKeeper, (Component), (), (item))
};
