#include "StartEquipment.h"

#include "AddToPlayer.h"
#include "Basketball.h"
#include "BlueprintController.h"
#include "CarriedConsumables.h"
#include "PlayerFlightController.h"
#include "WeaponData.h"

void StartEquipment::OnCreated() {
    CarriedConsumables::Instance().LeaveOwn();
    WeaponData::Instance().SetEmptyInventory();
    WeaponData::Equip(START_WEAPON);
    PlayerFlightController::onLanding.Add({this, [] { BlueprintController::Instance().PickupItem(START_WEAPON); }});
    // Nobody gets far without a tool.
    Basketball::onGivenAway.Add({this, [] { AddToPlayer::GiveGunInBattle(START_WEAPON, 0); }});
}
void StartEquipment::OnDestroyed() {
    CarriedConsumables::Instance().TakeOwn();
    WeaponData::Instance().TakeOwn();
}
