#include "StartEquipment.h"

#include "AddToPlayer.h"
#include "Basketball.h"
#include "BlueprintController.h"
#include "CarriedConsumables.h"
#include "PlayerFlightController.h"
#include "RunningMatch.h"
#include "WeaponData.h"

void StartEquipment::OnCreated() {
    CarriedConsumables::Instance().LeaveOwn();
    WeaponData::Instance().SetEmptyInventory();
    WeaponData::Equip(START_WEAPON);
    PlayerFlightController::onLanding.Add({this, [] { BlueprintController::Instance().PickupItem(START_WEAPON); }});
    // Nobody gets far without a tool. The ring's keg stays behind at the take-off, also when he holds it.
    const auto giveTool = [] { AddToPlayer::GiveGunInBattle(START_WEAPON, 0); };
    Basketball::onGivenAway.Add({this, giveTool});
    RunningMatch::onGathered.Add({this, giveTool});
}
void StartEquipment::OnDestroyed() {
    CarriedConsumables::Instance().TakeOwn();
    WeaponData::Instance().TakeOwn();
}
