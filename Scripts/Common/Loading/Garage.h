#pragma once
#include "Engine/Engine.h"

// The scene in which the player is between his battles.
class Garage {
public:
    static bool IsHere() { return Scenes::Active().Name() == "GaragePlayer"; }
};
