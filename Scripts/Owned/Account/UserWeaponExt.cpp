/*
 * Finds the level of what the player has and works out the damage that the shop shows, both from a
 * weapon's name.
 */
#include "UserWeaponExt.h"

#include "BlueprintController.h"
#include "CarriedConsumables.h"
#include "Engine/Data/GameData.h"
#include "Engine/Maths/Numbers.h"
#include "GameDataValues.h"
#include "UserWeapons.h"

int UserWeaponExt::LineOf(const std::string& weapon) {
    if (BlueprintController::Instance().Find(weapon)) return BlueprintController::LineOf(weapon);
    const auto* const carried = CarriedConsumables::Instance().Get(UserConsumables::NumberOf(weapon));
    if (carried) return carried->Level;
    const UserWeapons::UserWeapon* const owned = UserWeapons::Instance().GetWeaponByName(weapon);
    return owned ? owned->Level : 0;
}
int UserWeaponExt::GetDamagePerSecondForShop(const std::string& weapon, int upgrade, float fireRate) {
    const float pause = GameDataValues::GameDataGetProperty(weapon, "Rapid", upgrade) * fireRate;
    const float coefficient = GameData::Number(weapon, "CoefShopDamage");
    // Keeps the division below from a pause of zero.
    if (pause <= 0) return 0;
    // Shots per second, rounded to one decimal: a pause of 0.15 gives 66.7, rounded 67, so 6.7.
    const float rate = Round(10 / pause) / 10;
    const float damage = GameDataValues::GameDataGetProperty(weapon, "Damage", upgrade);
    // A coefficient of 0 counts as 1, or the damage would vanish.
    return ToWhole(damage * (coefficient == 0 ? 1 : coefficient) * rate);
}
