/*
 * Keeps the rounds in clip and pocket for each weapon and tells whether one can still be used.
 * AddAmmo changes the counts that HaveAmmo reads.
 */
#include "Ammo.h"

#include <algorithm>

#include "Engine/Maths/Numbers.h"
#include "GlobalVariables.h"
#include "PropManager.h"
#include "WeaponData.h"

static int Figure(const std::string& weapon, const char* field) { return ToWhole(PropManager::GameDataGetProperty(weapon, field, 1)); }
static bool InvalidWeapon(const std::string& weapon) { return weapon == WeaponData::None || !GlobalVariables::myPlayer || GlobalVariables::InGaragePlayer(); }

bool Ammo::HaveAmmo(const std::string& weapon) {
    constexpr int swung = 2;
    // Looked up with contains first, so that asking adds no entry to the maps.
    const auto hasRounds = [&](const std::map<std::string, int>& counts) { return counts.contains(weapon) && counts.at(weapon) > 0; };
    return PropManager::GameDataGetInt(weapon, "Slot") == swung || hasRounds(clipCounts) || hasRounds(ammoCounts);
}

void Ammo::AddAmmo(const std::string& weapon, int addCount) {
    if (InvalidWeapon(weapon)) return;
    int &pocket = ammoCounts[weapon], &clip = clipCounts[weapon];
    const int total = clip + (addCount ? addCount : Figure(weapon, "AmmoAtStart")), size = Figure(weapon, "AmmoClip");
    clip = std::min(total, size);
    // With 5 in a clip of 30 and 10 in the pocket, adding 40 makes a total of 45: the clip gets 30
    // and the pocket 25, if its limit allows. A total below the clip size leaves the pocket alone.
    if (total >= size) pocket = std::min(pocket + total - size, Figure(weapon, "AmmoMax"));
}
