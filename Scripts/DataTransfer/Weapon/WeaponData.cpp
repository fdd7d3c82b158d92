/*
 * Assigns weapons to the slots of the battle, switches to another slot when ammunition runs out,
 * and works out the figures for power and damage. A slot holds a table key or None, and the key's
 * own table entry decides which slot it goes to. LastSlot follows what is equipped and moves on
 * when a slot is cleared. The figures are computed from the tables at each call and change
 * nothing.
 */
#include "WeaponData.h"

#include <algorithm>

#include "AddToPlayer.h"
#include "Ammo.h"
#include "ArmorController.h"
#include "Engine/Data/GameData.h"
#include "Engine/Maths/Numbers.h"
#include "InventorySlot.h"
#include "PrefsControl.h"
#include "PropManager.h"
#include "UserData.h"
#include "UserWeapons.h"

int WeaponData::SlotOf(const std::string& key) {
    // The table counts slots from 1 and the array from 0: Slot 3 gives 2, and Slot 0 gives -1,
    // which callers take as no slot.
    const int slot = PropManager::GameDataGetInt(key, "Slot") - 1;
    return slot < SLOTS_COUNT ? slot : -1;
}

void WeaponData::FillWithFreeWeapons() {
    // A slot filled in this loop is no longer empty, so of several free weapons for it the first
    // in the table stays.
    for (const std::string& weapon : GameData::Items("PlayerGuns"))
        if (const int slot = SlotOf(weapon); slot >= 0 && IsSlotEmpty(slot) && GameData::Text(weapon, "Currency") == "FREE") currentWeapons[size_t(slot)] = weapon;
}
void WeaponData::ClearWeapon(int slot) {
    if (slot >= 0 && slot < SLOTS_COUNT) currentWeapons[size_t(slot)] = None;
}
// A number out of range counts as empty, which also keeps it from reaching the array.
bool WeaponData::IsSlotEmpty(int slot) { return slot < 0 || slot >= SLOTS_COUNT || Instance().currentWeapons[size_t(slot)] == None; }

void WeaponData::Equip(const std::string& key, bool needSave) {
    const int slot = SlotOf(key);
    if (slot < 0) return;
    WeaponData& data = Instance();
    data.LastSlot = slot;
    data.currentWeapons[size_t(slot)] = key;
    if (needSave) data.SaveData();
}

bool WeaponData::UnEquip(int slot, bool force) {
    if (!force) return false;
    WeaponData& data = Instance();
    data.ClearWeapon(slot);
    const auto first = std::ranges::find_if(data.currentWeapons, [](const std::string& weapon) { return weapon != None; });
    // LastSlot goes to the first filled slot, whichever was cleared. When none is left it keeps
    // its value, so it may point to an empty slot.
    if (first != data.currentWeapons.end()) data.LastSlot = int(first - data.currentWeapons.begin());
    data.SaveData();
    return true;
}

void WeaponData::CheckAutoChangeWeapon(const std::string& key) {
    // Each place names the slot to try next, and -1 ends the search: from slot 4 the way is 3, 2,
    // 0, 1.
    constexpr int lighter[SLOTS_COUNT] = {1, -1, 0, 2, 3};
    int slot = SlotOf(key);
    if (slot < 0 || Ammo::HaveAmmo(key)) return;
    // Steps on before it checks, so the slot of the weapon without ammunition is not picked again.
    do slot = lighter[slot];
    while (slot >= 0 && IsSlotEmpty(slot));
    if (slot >= 0) InventorySlot::onSelect(slot);
}

void WeaponData::Buy(const std::string& key) { AddToPlayer::AddWeapon(key); }
void WeaponData::SaveData() const { UserWeapons::Instance().SaveData(); }

std::vector<std::string> WeaponData::GetAllActiveWeapons() const {
    std::vector<std::string> all(currentWeapons.begin(), currentWeapons.end());
    // The order of the slots stays but the gaps close, so an index in the result is not a slot
    // number.
    std::erase_if(all, [](const std::string& weapon) { return weapon.empty() || weapon == None || GameData::SchemaOf(weapon) == "Grenades"; });
    return all;
}

// Without a rate of fire a weapon does no damage.
static int StrengthOf(const std::string& weapon, int upgrade) {
    const float rapid = PropManager::GameDataGetProperty(weapon, "Rapid", upgrade);
    // Damage 30 with Rapid 0.5 gives 30 / 0.5 / 3 = 20. The check also keeps a Rapid of 0 from
    // being divided by.
    return rapid > 0 ? ToWhole(PropManager::GameDataGetProperty(weapon, "Damage", upgrade) / rapid / 3) : 0;
}
int UserPower::GetPowerAbstract(int level, const std::string& bestWeapon) { return PrefsControl::GetHPbyLevel(level) + StrengthOf(bestWeapon, 0); }
int UserPower::GetCurrentPower() {
    // Only the strongest weapon counts, while the armor is summed: strengths 20 and 35 with pieces
    // of 5 and 10 add 35 + 15 = 50 to the health of the level.
    int best = 0, armor = 0;
    for (const std::string& weapon : WeaponData::Instance().currentWeapons) best = std::max(best, StrengthOf(weapon, 1));
    for (const ArmorItem& item : ArmorController::Instance()->GetEquippedItems())
        armor += ToWhole(PropManager::GameDataGetProperty(item.ItemId, "AP", ArmorController::GetArmorLevel(item.ItemId)));
    return PrefsControl::GetHPbyLevel(UserData::Level) + best + armor;
}

int UserWeaponExt::GetDamagePerSecondForShop(const std::string& weapon, int upgrade, float fireRate) {
    const float pause = PropManager::GameDataGetProperty(weapon, "Rapid", upgrade) * fireRate, coefficient = PropManager::GameDataGetFloat(weapon, "CoefShopDamage");
    if (pause <= 0) return 0;
    // Rounded to tenths before the damage is multiplied: a pause of 0.3 gives 33 / 10 = 3.3, so
    // damage 20 comes to 66.
    const float rate = Round(10 / pause) / 10;
    // A coefficient of 0 counts as 1, or the damage would come out as 0.
    return ToWhole(PropManager::GameDataGetProperty(weapon, "Damage", upgrade) * (coefficient == 0 ? 1 : coefficient) * rate);
}
