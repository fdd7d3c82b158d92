#pragma once
#include "Engine/Rooms/RelayRoom.h"

struct ModeRules;

// The room that a player opens himself: whether he may, what it is called, and what others read of it.
class OwnRoom {
public:
    static std::string FreeName();      // that no other room has
    static std::string NameOnOwnMap();  // the player's own, so that others know whose map it is
    // For one on a map of his own: a sentence; empty from the level on that it takes
    static std::string WhyTooEarly();
    static std::string WhyNotOnOwnMap();  // a sentence; empty when he can open one there
    static std::string HowToGet();        // what he can do where there is none to join
    static RoomOptions On(const std::string& map, const ModeRules& mode);
};
