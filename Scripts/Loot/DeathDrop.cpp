/*
 * When my player dies, leaves his weapon and his gathered resources on the ground. Both go through
 * SceneObjectInstantiater, which also tells the other games.
 */
#include "DeathDrop.h"

#include "BattleRoyaleResources.h"
#include "Engine/Data/GameData.h"
#include "Events.h"
#include "GlobalVariables.h"
#include "SceneObjectInstantiater.h"
#include "StartEquipment.h"
#include "WeaponData.h"

void DeathDrop::OnCreated() { Events::onMyPlayerDeath.Add({this, &DeathDrop::CreateFallEquip}); }

void DeathDrop::CreateFallEquip() {
    constexpr float apart = 0.7f;
    if (!GlobalVariables::myPlayer || !SceneObjectInstantiater::Instance) return;
    const WeaponData& carried = WeaponData::Instance();
    const std::string& weapon = carried.currentWeapons[size_t(carried.LastSlot)];
    const bool dropsWeapon = weapon != WeaponData::None && weapon != StartEquipment::START_WEAPON;
    // Two things lie apart, one alone lies aside. With the player at x = 10 the weapon comes to
    // 10.7 and the resources to 10; without a weapon the resources come to 9.3.
    const Vector3 place = GlobalVariables::myPlayer->Position(), beside = place + Vector3(dropsWeapon ? apart : -apart, 0, 0);
    if (dropsWeapon) SceneObjectInstantiater::Instance->AddInSceneObjList(GameData::Whole(weapon, "ItemID"), beside, {}, TYPEOBJECT::GUNS);
    const BattleRoyaleResources& gathered = BattleRoyaleResources::Instance();
    if (gathered.HaveResources())
        SceneObjectInstantiater::Instance->AddInSceneObjList(Loot::RESOURCE_PICKUP_ID, dropsWeapon ? place : beside, {}, TYPEOBJECT::RESOURCE_PICKUPS, gathered.GetInfoResources());
}
