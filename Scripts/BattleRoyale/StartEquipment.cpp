/*
 * Replaces the player's own weapons with the starting one while this component lives, and puts
 * them back at its end.
 */
#include "StartEquipment.h"

#include "BlueprintController.h"
#include "PlayerFlightController.h"
#include "UserConsumables.h"

void StartEquipment::OnCreated() {
    WeaponData& carried = WeaponData::Instance();
    // Has to come before the inventory is emptied, since OnDestroyed restores from these copies.
    _own = carried.currentWeapons, _ownSlot = carried.LastSlot;
    carried.SetEmptyInventory();
    WeaponData::Equip(START_WEAPON, false);
    PlayerFlightController::onLanding.Add({this, [] { BlueprintController::Instance().PickupItem(START_WEAPON); }});
}
void StartEquipment::OnDestroyed() {
    WeaponData::Instance().currentWeapons = _own, WeaponData::Instance().LastSlot = _ownSlot;
    UserConsumables::Instance().ResetBattleRoyal();
    UserConsumableData::Instance().ResetBattleRoyal();
}
