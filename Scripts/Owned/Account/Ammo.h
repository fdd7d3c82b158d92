#pragma once
#include <map>
#include <string>

#include "Engine/Time/RunState.h"

// The rounds that this player has for each of his weapons, by their keys. They stay when he dies or changes the scene.
// Without a character in a battle nothing changes.
class Ammo {
public:
    static inline std::map<std::string, int> ammoCounts, clipCounts;  // in the pocket, in the weapon
    BEGINS_ANEW(ammoCounts, clipCounts)

    static bool HaveAmmo(const std::string& weapon);     // what is swung always has
    static bool HasRoom(const std::string& weapon);      // in the pocket
    static bool NeedAmmoPack();                          // whether any weapon that he has with him has room for more
    static void AddHalfAmmo(const std::string& weapon);  // as much as one begins with, in place of what there was
    // As much as one begins with, into the pocket, up to what that holds.
    static void AddStartAmmoPack(const std::string& weapon);
    static void AddAmmoByPickup(const std::string& weapon) { AddStartAmmoPack(weapon); }
    // Fills the clip first, then the pocket, up to what it holds. 0 rounds: as many as the weapon begins with.
    static void AddAmmo(const std::string& weapon, int addCount);
};
