#include "StartEquipment.h"

#include "BlueprintController.h"
#include "CarriedConsumables.h"
#include "PlayerFlightController.h"
#include "WeaponData.h"

void StartEquipment::OnCreated() {
    CarriedConsumables::Instance().LeaveOwn();
    WeaponData::Instance().SetEmptyInventory();
    WeaponData::Equip(START_WEAPON);
    PlayerFlightController::onLanding.Add({this, [] { BlueprintController::Instance().PickupItem(START_WEAPON); }});
}
void StartEquipment::OnDestroyed() {
    CarriedConsumables::Instance().TakeOwn();
    WeaponData::Instance().TakeOwn();
}
