#pragma once
#include <string>

// How strong the player is, for the story.
class UserPower {
public:
    static int GetPowerAbstract(int level, const std::string& bestWeapon);
    static int GetCurrentPower();
};
