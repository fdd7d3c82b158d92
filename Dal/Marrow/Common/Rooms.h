#pragma once
#include "Engine/Describe/Describe.h"

namespace Marrow::Common::Rooms {
    // What lets a game into the rooms where others are, once. Both are bytes as base64.
    struct Admission {
        std::string TicketToken;  // for the rooms
        std::string KeyToken;     // closes what is said to them
        std::string Version;      // of the game whose services these are: DAL::GameVersion

        DESCRIBE(Admission, (), (TicketToken, KeyToken, Version))
    };
}
