#pragma once
#include "Engine/Events/HandlerList.h"
#include "Engine/Routines/Routine.h"

// Loads all that the server keeps for the player, one thing after the other. The start does not wait for what fails: that is loaded later.
class UserInitializer {
public:
    static Routine LoadData(Handler<> completeCallback);
};
