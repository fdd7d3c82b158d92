/*
 * Keeps what the player wears and turns it into armor, health, speed and jump. _curSet is what
 * counts now, _newSet what he has chosen, and _armorChanged says that the two may differ and
 * ApplyNewSet has something to do. Outside battle a choice goes at once through WearNewSet into
 * ArmorData and to the server; in battle it stays in _newSet. New values reach Life only through
 * CalculateArmorBonus, and ChangeCurrentPlayerArmor then fills up the armor.
 */
#include "ArmorController.h"

#include "ArmorData.h"
#include "Engine/Data/GameData.h"
#include "Engine/Data/StoredSettings.h"
#include "Life.h"
#include "ModeController.h"
#include "ModeRules.h"
#include "PrefsControl.h"
#include "UserArmors.h"
#include "UserData.h"

void ArmorController::Begin() {
    Events::onItemChanged.Add({this, &ArmorController::UpdateArmor});
    ArmorData::onLoaded.Add({this, &ArmorController::TakeLoaded});
    // The load may have ended before this object listened, so it also takes the set that ArmorData
    // holds already.
    Wear(ArmorData::Instance().GetUsedSet());
}
Routine ArmorController::Init() {
    LoadArmorList();
    co_await UserArmors::LoadArmors();
    co_await ArmorData::LoadData();
}
void ArmorController::Wear(const ArmorSet& set) {
    _curSet = _newSet = set;
    _armorChanged = false;
}
// In the middle of a battle it waits, as what he chooses does.
void ArmorController::TakeLoaded(const ArmorSet& set) {
    if (!ModeController::IsInBattle) return Wear(set);
    _newSet = set;
    _armorChanged = true;  // also if he wears the same now: he may still find something
}

void ArmorController::LoadArmorList() {
    _allArmor.clear();
    for (const char* const schema : {"Armor", "BR_Armor"})
        for (const std::string& key : GameData::Items(schema))
            Guard("the armor " + key, [&] { _allArmor.emplace_back(key); });
}

// The pointer leads into _allArmor, which LoadArmorList clears and fills again, so it must not be
// kept across a reload.
const ArmorItem* ArmorController::Find(const std::string& key) {
    if (_allArmor.empty()) LoadArmorList();
    const auto found = std::ranges::find(AllArmor(), key, &ArmorItem::ItemId);
    return found == AllArmor().end() ? nullptr : &*found;
}

void ArmorController::UpdateArmor(const std::string& key) {
    const bool isWorn = std::ranges::count(GetEquippedItems(), key, &ArmorItem::ItemId) > 0;
    if (!isWorn || !ModeController::IsInBattle) return;
    CalculateArmorBonus();
    ChangeCurrentPlayerArmor(1);
}

std::vector<ArmorItem> ArmorController::GetEquippedItems() const {
    std::vector<ArmorItem> items;
    for (const ArmorSlot slot : ArmorSet::Slots)
        if (const std::optional<ArmorItem> item = _curSet.GetItemInSlot(slot)) items.push_back(*item);
    return items;
}

// None has to be refused here, since InSlot would take it for the legs. The item is copied because
// PutOn may run only later, once the server's set is loaded.
void ArmorController::EquipArmor(const ArmorItem& item) {
    if (item.slot == ArmorSlot::None) return;
    ArmorData::Copy.WhenLoaded([this, item] { PutOn(item); });
}
void ArmorController::PutOn(const ArmorItem& item) {
    StoredSettings::Account().Set("Last" + PrintMember(int(item.slot), MembersOf(item.slot)), item.setName);
    _newSet.InSlot(item.slot) = item.setName;
    WearNewSetWhenAllowed();
}
void ArmorController::UnEquipArmor(ArmorSlot slot) {
    if (slot == ArmorSlot::None) return;
    ArmorData::Copy.WhenLoaded([this, slot] {
        _newSet.InSlot(slot) = ArmorSet::None;
        WearNewSetWhenAllowed();
    });
}
void ArmorController::WearNewSetWhenAllowed() {
    if (!ModeController::IsInBattle) {
        WearNewSet();
        Events::BroadcastString("WearShopArmor");
    } else _armorChanged = true;
}
// SaveData sends what ArmorData holds, so Use must come before it.
void ArmorController::WearNewSet() {
    _curSet = _newSet;
    ArmorData::Instance().Use(_curSet);
    ArmorData::Instance().SaveData();
}

void ArmorController::ApplyNewSet() {
    // _armorChanged stays true here, so the chosen set is still waiting when the battle is over.
    if (ModeController::IsInBattle && ModeController::Rules().bringsNothing) return;
    WearNewSet();
    _armorChanged = false;
    if (!ModeController::IsInBattle) return;
    CalculateArmorBonus();
    ChangeCurrentPlayerArmor(1);
}
// Where one fights with what one finds, what he wore waits until after it.
void ArmorController::BeginBattle() {
    // Only _curSet is emptied. _newSet keeps the player's own armor, and the flag brings it back
    // with a later ApplyNewSet.
    if (ModeController::Rules().bringsNothing) {
        _curSet = {};
        _armorChanged = true;
    } else if (_armorChanged) ApplyNewSet();
}

// Neither _newSet nor ArmorData learns of this piece, so it is gone as soon as _newSet is worn
// again.
void ArmorController::EquipArmorNow(const ArmorItem& item) {
    if (item.slot == ArmorSlot::None || _curSet.GetSetNameInSlot(item.slot) == item.setName) return;
    _curSet.InSlot(item.slot) = item.setName;
    Events::BroadcastString("WearArmorNow");
}

// Bonuses of the same kind are added, not multiplied: two SPEED pieces of 0.15 and 0.1 give 1.25.
// The points set only the most armor possible, so ChangeCurrentPlayerArmor must follow to fill it.
void ArmorController::CalculateArmorBonus() {
    speedCoeff = 1;
    jumpCoeff = _curSet.isHalf() ? 1.5f : 0.8f;
    float points = 0, healthCoeff = 1;
    for (const ArmorItem& item : GetEquippedItems()) {
        points += float(item.armorPoints());
        if (item.bonus == ArmorItem::Bonus::SPEED) speedCoeff += item.bonusCoeff;
        if (item.bonus == ArmorItem::Bonus::HP) healthCoeff += item.bonusCoeff;
    }
    onWorn();
    Life& life = Life::Mine();
    life.mostArmor = points;
    life.mostHealth = float(PrefsControl::GetHPbyLevel(UserData::Level)) * healthCoeff;
    life.SetHealth(life.mostHealth);
}
// With a mostArmor of 80, a fraction of 0.5 sets the armor to 40.
void ArmorController::ChangeCurrentPlayerArmor(float fraction) {
    Life::Mine().SetArmor(Life::Mine().mostArmor * fraction);
}
