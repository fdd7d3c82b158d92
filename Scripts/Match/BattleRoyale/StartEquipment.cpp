#include "StartEquipment.h"

#include "AddToPlayer.h"
#include "Basketball.h"
#include "BlueprintController.h"
#include "CarriedConsumables.h"
#include "PlayerFlightController.h"
#include "RunningMatch.h"
#include "WeaponData.h"

void StartEquipment::OnCreated() {
    _own = WeaponData::Instance().currentWeapons;
    _inHand = WeaponData::Instance().ChosenSlot();
    CarriedConsumables::Instance().LeaveOwn();
    WeaponData::Instance().SetEmptyInventory();
    WeaponData::Equip(START_WEAPON);
    PlayerFlightController::onLanding.Add({this, [] { BlueprintController::Instance().PickupItem(START_WEAPON); }});
    // Nobody gets far without a tool. The ring's keg stays behind at the take-off, also when he holds it.
    const auto giveTool = [] { AddToPlayer::GiveGunInBattle(START_WEAPON, 0); };
    Basketball::onGivenAway.Add({this, giveTool});
    RunningMatch::onGathered.Add({this, giveTool});
}
// With others than before he begins as he has chosen meanwhile.
void StartEquipment::OnDestroyed() {
    CarriedConsumables::Instance().TakeOwn();
    WeaponData& carried = WeaponData::Instance();
    carried.TakeOwn();
    if (carried.currentWeapons == _own) carried.TakeSlot(_inHand);
}
