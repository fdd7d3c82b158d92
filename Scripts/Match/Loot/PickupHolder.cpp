/*
 * Gives loot to this machine's player when he runs into it. OnTriggerEntered lets him through if
 * he is alive, UseItem asks Take, and Take hands over to the method for the type. These return
 * true when something was really given; then come the notice, the effects and the removal. False
 * leaves the thing on the ground, with a message where Refuse was called.
 */
#include "PickupHolder.h"

#include <algorithm>

#include "AddToPlayer.h"
#include "Ammo.h"
#include "ArmorController.h"
#include "BattleRoyaleResources.h"
#include "BlueprintController.h"
#include "CarriedConsumables.h"
#include "Engine/Data/GameData.h"
#include "Engine/Data/Localization.h"
#include "Life.h"
#include "LootLook.h"
#include "Messages.h"
#include "PlayerManager_2.h"
#include "WeaponData.h"

void PickupHolder::OnTriggerEntered(const Ref<Collider>& other) {
    const Ref<PlayerManager_2> player = other->Object()->Get<PlayerManager_2>();
    if (player && player->isMine() && !player->dead()) UseItem();
}

void PickupHolder::UseItem() {
    // Removal may not be immediate, so the flag keeps a second touch from giving the same thing
    // again.
    if (_isTaken || !Take()) return;
    // What isn't to be destroyed stays and can be taken any number of times.
    _isTaken = needDestroy;
    onTaken(type, Object()->Name());
    Effects::Play("pickup", {Object()->Position() - Vector3::Up * Loot::Above}, Object()->Get<LootLook>()->Light());
    Sounds::PlayAt(Sound::Find("things/pickup/" + SoundOfIt()), Object()->Position());
    // This comes last, because the effect and the sound still need the object's place and name.
    if (needDestroy) SceneObjectInstantiater::Instance->DestroyInScene(SceneObjectId);
}
std::string PickupHolder::SoundOfIt() const {
    if (type == TYPEOBJECT::ARMOR) return "armor";
    return type == TYPEOBJECT::GUNS ? "ammo" : GameData::Text(Object()->Name(), "sound");
}
bool PickupHolder::Take() const {
    switch (type) {
        case TYPEOBJECT::ARMOR:
            return TakeArmor();
        case TYPEOBJECT::GUNS:
            return TakeGun();
        case TYPEOBJECT::CONSUMBLES:
            return TakeSupplies();
        case TYPEOBJECT::RESOURCE_PICKUPS:
            BattleRoyaleResources::Instance().AddResPickup(resource);
            return true;
        // Blocks and things to break aren't picked up.
        default:
            return false;
    }
}

static bool Refuse(const char* why) {
    constexpr float stays = 3;  // seconds
    Messages::Show(Localization::Text(why), stays);
    return false;
}

bool PickupHolder::TakeArmor() const {
    const ArmorItem* const piece = ArmorController::Find(Object()->Name());
    if (!piece) return false;
    const std::optional<ArmorItem> worn = ArmorController::Instance()->curSet().GetItemInSlot(piece->slot);
    const bool isWhole = Life::Mine().Armor() >= Life::Mine().mostArmor;
    // With rank 3 worn, a piece of rank 2 is refused; another of rank 3 is taken only while the
    // armor is below its most. A worn rank of -1 counts as wearing nothing.
    if (worn && worn->rank != -1 && (worn->rank > piece->rank || (worn->rank == piece->rank && isWhole)))
        return Refuse("1048");
    AddToPlayer::GiveArmorInBattle(piece->ItemId);
    BlueprintController::Instance().PickupItem(piece->ItemId);
    return true;
}

bool PickupHolder::TakeGun() const {
    const std::string gun = Object()->Name();
    const int slot = WeaponData::SlotOf(gun);
    if (slot < 0) return false;
    const std::string has = WeaponData::Instance().currentWeapons[size_t(slot)];
    // His own gun again is worth no more than its rounds. With no room for them it stays, without
    // a message.
    if (has == gun && !Ammo::HasRoom(gun)) return false;
    if (has == gun) {
        Ammo::AddStartAmmoPack(gun);
        return true;
    }
    // An equal rank passes, so another gun of the same rank replaces the one in the slot.
    if (has != WeaponData::None && GameData::Whole(gun, "Rank") < GameData::Whole(has, "Rank")) return Refuse("0945");
    // A gun that BlueprintController knows is given through its own item, others directly.
    if (BattleRoyale::Item* const crafted = BlueprintController::Instance().Find(gun)) crafted->GiveToPlayer(false);
    else AddToPlayer::GiveGunInBattle(gun, 0);
    return true;
}

// Rounds, or what the table says. The better medkit lies on the button as long as there is one.
bool PickupHolder::TakeSupplies() const {
    constexpr int medkit = 2, betterMedkit = 4;
    if (const std::string& consumable = GameData::Text(Object()->Name(), "gives"); !consumable.empty()) {
        const int id = GameData::Whole(consumable, "ItemID");
        CarriedConsumables& carried = CarriedConsumables::Instance();
        carried.PickUp(id, GameData::Whole(Object()->Name(), "count"));
        // Picking up medkit 2 while he has 4 adds it to what he carries but leaves the button
        // alone. Any other consumable is equipped at once.
        if (id != medkit || !carried.Has(betterMedkit)) carried.Equip(id);
        return true;
    }
    const std::vector<std::string> weapons = WeaponData::Instance().GetAllActiveWeapons();
    // Also true for an empty list, so a player without weapons gets the same message as one with
    // tools alone.
    if (std::ranges::all_of(weapons, &WeaponData::IsTool)) return Refuse("hud.noGun");
    // Supplies that no weapon needs stay where they are, without a message.
    if (!Ammo::NeedAmmoPack()) return false;
    for (const std::string& weapon : weapons) Ammo::AddAmmoByPickup(weapon);
    return true;
}
