#pragma once
#include <string>

// The keys that the player has chosen, for what they do in the game: nothing while he types.
class CommandKeys {
public:
    static bool WentDown(const std::string& command);
    static bool IsHeld(const std::string& command);
};
