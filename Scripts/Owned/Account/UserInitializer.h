#pragma once
#include "Engine/Events/HandlerList.h"
#include "Engine/Routines/Routine.h"

// Loads all that the server keeps for the player, one thing after the other; also when another game has changed it.
// What fails is tried again, and the start waits a little for it. Only what needs its place in the order stands there;
// whatever else has a ServerCopy follows by itself.
class UserInitializer {
public:
    static Routine LoadData(Handler<> completeCallback);
};
