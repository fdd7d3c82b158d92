/*
 * Keeps the rounds of each weapon in two maps, clip and pocket, and takes their limits from the
 * weapon's data each time. What changes them first passes InvalidWeapon, while HaveAmmo reads them
 * anywhere.
 */
#include "Ammo.h"

#include <algorithm>

#include "Engine/Maths/Numbers.h"
#include "GameDataValues.h"
#include "Garage.h"
#include "Life.h"
#include "UserWeaponExt.h"
#include "WeaponData.h"

static int Figure(const std::string& weapon, const char* field) {
    return ToWhole(GameDataValues::GameDataGetProperty(weapon, field, UserWeaponExt::LineOf(weapon)));
}
static bool InvalidWeapon(const std::string& weapon) {
    return weapon == WeaponData::None || !Life::Mine().body || Garage::IsHere();
}

bool Ammo::HaveAmmo(const std::string& weapon) {
    const auto hasRounds = [&](const std::map<std::string, int>& counts) {
        // Asks with contains first, because at() throws for a weapon that has no entry yet.
        return counts.contains(weapon) && counts.at(weapon) > 0;
    };
    return WeaponData::IsTool(weapon) || hasRounds(clipCounts) || hasRounds(ammoCounts);
}

void Ammo::AddAmmo(const std::string& weapon, int addCount) {
    if (InvalidWeapon(weapon)) return;
    int &pocket = ammoCounts[weapon], &clip = clipCounts[weapon];
    // With a clip of 30 that holds 5, a pocket of 20 and 40 more rounds, total is 45: the clip
    // gets 30 and the pocket 35. With only 10 more, the clip holds 15 and the pocket is left
    // alone.
    const int total = clip + (addCount ? addCount : Figure(weapon, "AmmoAtStart")), size = Figure(weapon, "AmmoClip");
    clip = std::min(total, size);
    if (total >= size) pocket = std::min(pocket + total - size, Figure(weapon, "AmmoMax"));
}

bool Ammo::HasRoom(const std::string& weapon) {
    return !InvalidWeapon(weapon) && !WeaponData::IsTool(weapon) && ammoCounts[weapon] < Figure(weapon, "AmmoMax");
}
bool Ammo::NeedAmmoPack() { return std::ranges::any_of(WeaponData::Instance().GetAllActiveWeapons(), &Ammo::HasRoom); }
void Ammo::AddHalfAmmo(const std::string& weapon) {
    if (InvalidWeapon(weapon)) return;
    clipCounts[weapon] = Figure(weapon, "AmmoClip");
    // The clip is full by now, so it is taken off: 120 at the start and a clip of 30 leave 90. A
    // start smaller than the clip gives 0, not a negative count.
    ammoCounts[weapon] = std::max(0, Figure(weapon, "AmmoAtStart") - clipCounts[weapon]);
}
void Ammo::AddStartAmmoPack(const std::string& weapon) {
    if (InvalidWeapon(weapon)) return;
    ammoCounts[weapon] = std::min(ammoCounts[weapon] + Figure(weapon, "AmmoAtStart"), Figure(weapon, "AmmoMax"));
}
