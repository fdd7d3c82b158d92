#include "StartEquipment.h"

#include "Ammo.h"
#include "Inventory.h"
#include "InventorySlot.h"
#include "PlayerFlightController.h"

void StartEquipment::OnCreated() {
    WeaponData& carried = WeaponData::Instance();
    _own = carried.currentWeapons, _ownSlot = carried.LastSlot;
    carried.SetEmptyInventory();
    WeaponData::Equip(START_WEAPON, false);
    PlayerFlightController::onLanding.Add({this, &StartEquipment::GiveRifle});
}
void StartEquipment::OnDestroyed() { WeaponData::Instance().currentWeapons = _own, WeaponData::Instance().LastSlot = _ownSlot; }

void StartEquipment::GiveRifle() {
    const std::string rifle = "BR_Weapon_31";
    WeaponData::Equip(rifle, false);
    Ammo::AddHalfAmmo(rifle);
    Inventory::UpdateData();
    InventorySlot::onSelect(WeaponData::SlotOf(rifle));
}
