#pragma once
#include <string>
#include <vector>

// A weapon for the game's tables. A test says what it is about, in their words; all else is usual for what it is like:
//     LoadWeapons({{"Weapon_35", "sniper", "Damage=5,6 AmmoClip=4"}, {"Weapon_0", "knife"}});
// Commas stand between the values of an item's levels.
struct TableWeapon {
    std::string key, like, own = "";
};

// In place of all tables. The others are JSON, without the outer braces.
void LoadWeapons(
    const std::vector<TableWeapon>& weapons, const std::string& others = R"("Suits":{"Suits0":{"Name":"drifter"}})");
