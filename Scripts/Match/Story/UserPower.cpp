#include "UserPower.h"

#include "ArmorController.h"
#include "Engine/Maths/Numbers.h"
#include "GameDataValues.h"
#include "PrefsControl.h"
#include "UserData.h"
#include "WeaponData.h"

// Without a rate of fire a weapon does no damage.
static int StrengthOf(const std::string& weapon, int upgrade) {
    const float rapid = GameDataValues::GameDataGetProperty(weapon, "Rapid", upgrade);
    return rapid > 0 ? ToWhole(GameDataValues::GameDataGetProperty(weapon, "Damage", upgrade) / rapid / 3) : 0;
}
int UserPower::GetPowerAbstract(int level, const std::string& bestWeapon) { return PrefsControl::GetHPbyLevel(level) + StrengthOf(bestWeapon, 0); }
int UserPower::GetCurrentPower() {
    int best = 0, armor = 0;
    for (const std::string& weapon : WeaponData::Instance().currentWeapons) best = std::max(best, StrengthOf(weapon, 1));
    for (const ArmorItem& item : ArmorController::Instance()->GetEquippedItems()) armor += item.armorPoints();
    return PrefsControl::GetHPbyLevel(UserData::Level) + best + armor;
}
