/*
 * Fills the player's weapon slots and decides which slot comes into his hand. LoadOwn stores the
 * server's choice in _own, and TakeOwn turns it into currentWeapons, at once or after the battle.
 * Equip changes only currentWeapons, while Choose also changes _own and sends it. LastSlot is the
 * slot in use; _chosen remembers his own choice while an empty weapon has forced another on him.
 */
#include "WeaponData.h"

#include <algorithm>

#include "Ammo.h"
#include "Engine/Data/GameData.h"
#include "Engine/Data/StoredSettings.h"
#include "Engine/Routines/LastingWork.h"
#include "ModeController.h"
#include "ModeRules.h"
#include "UserWeapons.h"

int WeaponData::SlotOf(const std::string& key) {
    // The tables count slots from 1. A Slot of 0 becomes -1, and 6 becomes 5, which is past the
    // end and gives -1 too.
    const int slot = GameData::Whole(key, "Slot") - 1;
    return slot < SLOTS_COUNT ? slot : -1;
}

void WeaponData::FillWithFreeWeapons() {
    for (const std::string& weapon : GameData::Items("PlayerGuns")) {
        const int slot = SlotOf(weapon);
        // A slot filled here is no longer empty, so the first free weapon in the table's order
        // keeps it.
        if (slot < 0 || !IsSlotEmpty(slot)) continue;
        if (GameData::Text(weapon, "Currency") == "FREE") currentWeapons[size_t(slot)] = weapon;
    }
}
void WeaponData::ClearWeapon(int slot) {
    if (slot >= 0 && slot < SLOTS_COUNT) currentWeapons[size_t(slot)] = None;
}
bool WeaponData::IsSlotEmpty(int slot) {
    return slot < 0 || slot >= SLOTS_COUNT || Instance().currentWeapons[size_t(slot)] == None;
}

void WeaponData::Equip(const std::string& key) {
    const int slot = SlotOf(key);
    if (slot < 0) return;
    Instance().BeginWith(slot);
    Instance().currentWeapons[size_t(slot)] = key;
}
void WeaponData::TakeSlot(int slot) {
    // Taking the same slot again keeps _chosen; only a real change makes the new slot his choice.
    if (std::exchange(LastSlot, slot) != slot) _chosen.reset();
}
void WeaponData::BeginWith(int slot) {
    LastSlot = slot;
    _chosen.reset();
}

// --- The player's own

static constexpr const char* inHand = "LastWeaponSlot";  // the server knows only which he has with him

ServerCopy WeaponData::_copy{DAL::Legacy::WeaponsAPI::InUse.set, &WeaponData::LoadOwn};

// In the middle of a battle they wait: he fights with what he has.
static Routine TakeOwnAfterBattle() {
    // TakeOwn reads _own only after the wait, so a choice that arrived meanwhile is included.
    co_await Until([] { return !ModeController::IsInBattle; });
    WeaponData::Instance().TakeOwn();
}
Routine WeaponData::LoadOwn() {
    const auto reply = _copy.Asked(DAL::Legacy::WeaponsAPI::GetUsed());
    co_await reply->WaitUntilComplete();
    if (!_copy.TakeChoice(reply, Instance()._own)) co_return;
    if (ModeController::IsInBattle) LastingWork::Start(TakeOwnAfterBattle());
    else Instance().TakeOwn();
}
// What the tables don't have any more, or in another slot, he can't carry.
void WeaponData::TakeOwn() {
    // Has to come first: FillWithFreeWeapons fills only empty slots, and weapons found in a battle
    // would otherwise stay.
    SetEmptyInventory();
    for (size_t slot = 0; slot < SLOTS_COUNT; slot++) {
        const std::optional<int16_t> id = _own.*Places[slot];
        if (!id) continue;
        const auto* const weapon = Marrow::Legacy::Catalogs::DbCatalog::GetById("Weapons", *id);
        if (weapon && SlotOf(weapon->Name) == int(slot)) currentWeapons[slot] = weapon->Name;
    }
    FillWithFreeWeapons();
    // Clamped because BeginWith doesn't check the slot, and it later serves as an index.
    BeginWith(std::clamp(StoredSettings::Account().Get(inHand, 0), 0, SLOTS_COUNT - 1));
}

void WeaponData::Choose(const std::string& key) {
    const int slot = SlotOf(key), id = UserWeapons::NumberOf(key);
    if (slot < 0 || id < 0) return;
    StoredSettings::Account().Set(inHand, slot);
    // SetUsed sends all slots at once, so _own must hold the server's values before one of them
    // changes.
    _copy.WhenLoaded([=] {
        Used& own = Instance()._own;
        own.*Places[slot] = int16_t(id);
        DAL::Legacy::WeaponsAPI::SetUsed(own);
        if (!ModeController::IsInBattle || !ModeController::Rules().bringsNothing) Equip(key);
    });
}

// --- In a battle

bool WeaponData::IsGrenade(const std::string& key) { return GameData::SchemaOf(key) == "Grenades"; }

void WeaponData::CheckAutoChangeWeapon(const std::string& key) {
    // Indexed by slot, each entry names the next one to try; -1 ends the search. From 4 it goes to
    // 3, 2, 0 and 1.
    constexpr int lighter[SLOTS_COUNT] = {1, -1, 0, 2, 3};
    int slot = SlotOf(key);
    if (slot < 0 || Ammo::HaveAmmo(key)) return;
    // LastSlot still names the weapon from before the grenade, so no search is needed.
    if (IsGrenade(key)) return onSelect(Instance().LastSlot);
    // If 4 has run dry and slots 3 and 2 are empty, this stops at 0. When nothing is left, he
    // keeps what he holds.
    do slot = lighter[slot];
    while (slot >= 0 && IsSlotEmpty(slot));
    if (slot < 0) return;
    // Read before onSelect and put back after it, as a handler that calls TakeSlot clears _chosen.
    // If 4 runs dry and then 3 does too, ChosenSlot still answers 4.
    const int chosen = Instance().ChosenSlot();
    onSelect(slot);
    Instance()._chosen = chosen;
}

std::vector<std::string> WeaponData::GetAllActiveWeapons() const {
    std::vector<std::string> all(currentWeapons.begin(), currentWeapons.end());
    std::erase_if(all, [](const std::string& weapon) { return weapon.empty() || weapon == None || IsGrenade(weapon); });
    return all;
}
