#include "UserPower.h"

#include "ArmorController.h"
#include "Engine/Maths/Numbers.h"
#include "GameDataValues.h"
#include "PrefsControl.h"
#include "UserData.h"
#include "WeaponData.h"

// Without a rate of fire a weapon does no damage. What takes a single round is loaded after each shot.
static int StrengthOf(const std::string& weapon, int upgrade) {
    const auto get = [&](const char* field) { return GameDataValues::GameDataGetProperty(weapon, field, upgrade); };
    const float rapid = get("Rapid"), pause = get("AmmoClip") == 1 ? rapid + get("reload") : rapid;
    return rapid > 0 ? ToWhole(get("Damage") / pause / 3) : 0;
}
int UserPower::GetPowerAbstract(int level, const std::string& bestWeapon) {
    return PrefsControl::GetHPbyLevel(level) + StrengthOf(bestWeapon, 0);
}
int UserPower::GetCurrentPower() {
    int best = 0, armor = 0;
    for (const std::string& weapon : WeaponData::Instance().currentWeapons)
        if (!WeaponData::IsTool(weapon)) best = std::max(best, StrengthOf(weapon, 1));  // no blade reaches a ship
    for (const ArmorItem& item : ArmorController::Instance()->GetEquippedItems()) armor += item.armorPoints();
    return PrefsControl::GetHPbyLevel(UserData::Level) + best + armor;
}
