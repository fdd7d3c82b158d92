#pragma once
#include <string>

#include "Engine/Time/RunState.h"

// The keys that the player has chosen, for what they do in the game: nothing while he types.
class CommandKeys {
public:
    static inline bool areForBattle = false;  // his character listens: he lives, and no menu is open
    BEGINS_ANEW(areForBattle)

    static bool WentDown(const std::string& command);
    static bool IsHeld(const std::string& command);
};
