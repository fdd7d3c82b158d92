#pragma once
#include "Engine/Rooms/Relay.h"

// What a player wears besides his armor, as all in the room are to see it. Whatever is added here they see too, once PlayerInit puts it on.
struct PlayerLook {
    int suit = 0;
    std::string skin;  // see UserSkins::GetUglyNameCurrentSkin

    static PlayerLook Of(const Relay::Player& player);
    static PlayerLook Own();
    static void Tell(const PlayerLook& own);
};
