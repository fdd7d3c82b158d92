#pragma once
#include "Routine.h"

// Work that belongs to no object of a scene: it goes on over all scenes, until the game ends.
//     LastingWork::Start(LoadFriends());
class LastingWork {
public:
    static Routine Start(Routine routine);
};
