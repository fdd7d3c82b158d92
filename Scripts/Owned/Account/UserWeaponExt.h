#pragma once
#include <string>

// How good the player's own weapons are.
class UserWeaponExt {
public:
    // Of the values in the tables that grow with the level: the one that holds for the player's own weapon.
    static int LineOf(const std::string& weapon);
    // What the shop shows as the damage of a weapon.
    static int GetDamagePerSecondForShop(const std::string& weapon, int upgrade, float fireRate = 1);
    static constexpr float FlameOpens = 3.3f;  // meters that a flame reaches beyond the distance in its table
};
