/*
 * Loads the armor tables and keeps the set that the player wears. Init has to run first: it fills
 * both tables, then waits for the owned pieces and the stored set. Lookups go through AllArmor, so
 * their result depends on the current mode.
 */
#include "ArmorController.h"

#include "ArmorData.h"
#include "Engine/Data/GameData.h"
#include "Engine/Data/StoredSettings.h"
#include "ModeController.h"
#include "UserArmors.h"

Routine ArmorController::Init() {
    LoadArmorList();
    co_await UserArmors::LoadArmors();
    co_await ArmorData::LoadData();
    _curSet = ArmorData::Instance().GetUsedSet();
}

void ArmorController::LoadArmorList() {
    const auto read = [](const char* schema) {
        std::vector<ArmorItem> items;
        for (const std::string& key : GameData::Items(schema)) Guard("the armor " + key, [&] { items.emplace_back(key); });
        return items;
    };
    _allArmor = read("Armor");
    _royaleArmor = read("BR_Armor");
}

const std::vector<ArmorItem>& ArmorController::AllArmor() { return ModeController::Mode == GameMode::BattleRoyale ? _royaleArmor : _allArmor; }
const ArmorItem* ArmorController::Find(const std::string& key) {
    const auto found = std::ranges::find(AllArmor(), key, &ArmorItem::ItemId);
    // Points into the table itself, so it holds only until LoadArmorList fills the tables again.
    return found == AllArmor().end() ? nullptr : &*found;
}
int ArmorController::GetArmorLevel(const std::string& key) {
    const auto* owned = UserArmors::Instance().GetUserArmorByName(key);
    return owned ? owned->Level : 0;
}
std::string ArmorController::BonusLocalizationKey(ArmorItem::Bonus bonus) {
    return bonus == ArmorItem::Bonus::HP ? "0682" : bonus == ArmorItem::Bonus::SPEED ? "0683" : "";
}

std::vector<ArmorItem> ArmorController::GetEquippedItems() const {
    std::vector<ArmorItem> items;
    for (const ArmorSlot slot : {ArmorSlot::Head, ArmorSlot::Body, ArmorSlot::Arms, ArmorSlot::Legs})
        if (const std::optional<ArmorItem> item = _curSet.GetItemInSlot(slot)) items.push_back(*item);
    return items;
}

void ArmorController::EquipArmor(const ArmorItem& item) {
    // Without this, InSlot would take None for the legs and overwrite them.
    if (item.slot == ArmorSlot::None) return;
    _curSet.InSlot(item.slot) = item.setName;
    StoredSettings::Protected().Set("Last" + PrintMember(int(item.slot), MembersOf(item.slot)), item.setName);
    ArmorData::Instance().Use(item.setName, item.slot);
    // Comes after Use, so that the new piece is part of what is saved.
    ArmorData::Instance().SaveData();
}
