#pragma once
#include "Engine/Routines/Routine.h"

// Gems that the player has earned outside of the game wait at the server until he comes.
class OfferwallPrizes {
public:
    static Routine LoadData();
};
