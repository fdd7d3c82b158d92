/*
 * Holds back weapons equipped during a battle and hands them to WeaponData when this machine's
 * player dies. The static methods reach the list through Instance, which OnCreated sets; before
 * that they change nothing and answer false.
 */
#include "Inventory.h"

#include "Events.h"

void Inventory::OnCreated() {
    Instance = this;
    Events::onMyPlayerDeath.Add({this, &Inventory::ApplyEquippedWeapons});
}

void Inventory::AddToEquipInBattle(const std::string& weapon) {
    if (!Instance) return;
    // This also removes the weapon itself if it waits already, so there is at most one for each
    // slot.
    std::erase_if(Instance->_equippedInBattleGuns,
        [&](const std::string& other) { return WeaponData::SlotOf(other) == WeaponData::SlotOf(weapon); });
    Instance->_equippedInBattleGuns.push_back(weapon);
}
void Inventory::RemoveFromEquipInBattle(const std::string& weapon) {
    if (Instance) std::erase(Instance->_equippedInBattleGuns, weapon);
}
bool Inventory::IsEquipped(const std::string& weapon) {
    return Instance && std::ranges::count(Instance->_equippedInBattleGuns, weapon);
}
bool Inventory::IsSlotEquipped(int slot) {
    const auto isInIt = [&](const std::string& weapon) { return WeaponData::SlotOf(weapon) == slot; };
    return Instance && std::ranges::any_of(Instance->_equippedInBattleGuns, isInIt);
}

void Inventory::ApplyEquippedWeapons() {
    // The list is emptied first, so whatever is added while these are chosen waits for the next
    // death.
    const std::vector<std::string> weapons = std::exchange(_equippedInBattleGuns, {});
    for (const std::string& weapon : weapons) WeaponData::Choose(weapon);
    UpdateData();
    if (!weapons.empty()) WeaponData::onSelect(WeaponData::Instance().LastSlot);
}
