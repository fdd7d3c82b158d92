#pragma once
#include "Engine/Routines/Routine.h"

// Goes with whatever the server keeps for the player and this game has a copy of. After a load that failed the copy says nothing:
// writing it back would replace what the player owns. So nothing may be written then, and the load is tried again.
class ServerCopy {
public:
    using Load = Routine (*)();
    explicit ServerCopy(Load load) : _load(load) {}

    // For the load itself, at its end.
    void SetLoaded(bool succeeded) { _hasFailed = !succeeded; }
    // To be asked before each write.
    bool MayWrite();

private:
    Load _load;
    Routine _again;
    bool _hasFailed = false;
};
