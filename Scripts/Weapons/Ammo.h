#pragma once
#include <map>
#include <string>

#include "Engine/Time/RunState.h"

// The rounds that this machine's player has for each of his weapons, by their keys. They stay when he dies or changes the scene.
// Without a character in a battle nothing changes.
class Ammo {
public:
    static inline std::map<std::string, int> ammoCounts, clipCounts;  // in the pocket, in the weapon
    BEGINS_ANEW(ammoCounts, clipCounts)

    static bool HaveAmmo(const std::string& weapon);  // what is swung always has
    // Fills the clip first, then the pocket, up to what it holds. 0 rounds: as many as the weapon begins with.
    static void AddAmmo(const std::string& weapon, int addCount);
};
