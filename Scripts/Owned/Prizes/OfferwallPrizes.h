#pragma once
#include "Engine/Routines/Routine.h"
#include "Engine/Time/RunState.h"

// Gems that the player has earned outside of the game wait at the server until he comes.
class OfferwallPrizes {
public:
    static Routine LoadData();
    static inline int GemsToShow = 0;  // he has them already, and doesn't know it yet
    BEGINS_ANEW(GemsToShow)
};
