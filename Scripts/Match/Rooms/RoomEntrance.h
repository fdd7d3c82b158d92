#pragma once
#include <string>

// What the player is like in the room that he has just entered: a team, and what the others must know of him.
class RoomEntrance {
public:
    static void Introduce();
    static int GetMyTeam();  // the one that needs him more
};
