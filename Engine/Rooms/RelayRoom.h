#pragma once
#include "RelayProperties.h"

// A room, as its entry in the list tells, or the one that the player is in.
struct RelayRoom {
    std::string name;
    int playerCount = 0, maxPlayers = 0;
    bool isVisible = true;
    RelayProperties properties;
};
