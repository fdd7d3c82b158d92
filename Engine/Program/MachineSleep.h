#pragma once
#include "Engine/Events/HandlerList.h"

// Tells that the machine has slept, and for how many seconds: they are
// in no clock of the game, whose frames go on where they stood still.
class MachineSleep {
public:
    static inline HandlerList<double> onWake;
};
