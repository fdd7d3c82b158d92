/*
 * Keeps the amounts of consumables by id, and apart from them the list of those equipped, at most
 * one of each type. A used up item stays in the list with amount 0, so having it is judged by the
 * amount and not by its presence. Keys and types come from the Consumables table, which is
 * searched by ItemID.
 */
#include "UserConsumables.h"

#include <algorithm>

#include "AnalyticsManager.h"
#include "Engine/Data/GameData.h"
#include "Engine/Text/Text.h"

UserConsumables::UserConsumable* UserConsumables::Find(int id) {
    const auto found = std::ranges::find(_owned, id, &UserConsumable::Id);
    // Points into the vector, so it must not be held across a SetItem that adds an item: the
    // growth may move them all.
    return found == _owned.end() ? nullptr : &*found;
}
const UserConsumables::UserConsumable* UserConsumables::Get(int id) const { return const_cast<UserConsumables*>(this)->Find(id); }
int UserConsumables::GetAmount(int id) const {
    const UserConsumable* item = Get(id);
    return item ? std::max(0, item->Amount) : 0;
}

void UserConsumables::SetItem(int id, int amount, int level) {
    UserConsumable* item = Find(id);
    if (!item) {
        item = &_owned.emplace_back();
        item->Id = int16_t(id);
    }
    item->Amount = amount;
    item->Level = uint8_t(level);
}
void UserConsumables::AddItem(int id, int amount, int level) {
    const UserConsumable* item = Get(id);
    // With 3 there at level 2, adding 5 at level 1 gives 8 at level 2.
    SetItem(id, amount + (item ? item->Amount : 0), item ? item->Level : level);
    onAddItem(id);
}
void UserConsumables::SpendItem(int id, int spendAmount) {
    if (!Has(id)) return;
    // Has has made sure that Find returns an item. Spending 5 of 3 leaves 0, not -2.
    Find(id)->Amount = std::max(0, GetAmount(id) - spendAmount);
    AnalyticsManager::EventConsumeItem(UserConsumableData::KeyOf(id));
}

const UserConsumables::UserConsumable* UserConsumables::GetByType(CONSUMABLE_TYPE type) const {
    for (const UserConsumable& item : _owned)
        if (UserConsumableData::IsOfType(item.Id, type) && UserConsumableData::Instance().IsEquipped(item.Id)) return &item;
    return nullptr;
}
const UserConsumables::UserConsumable* UserConsumables::GetNotEmpty(CONSUMABLE_TYPE type) const {
    for (const UserConsumable& item : _owned)
        if (UserConsumableData::IsOfType(item.Id, type) && item.Amount > 0) return &item;
    return nullptr;
}

std::string UserConsumables::GetConsumableKey(const std::string& itemId) {
    // Compares the text field id, unlike KeyOf, which goes by the number ItemID.
    for (const std::string& key : GameData::Items("Consumables"))
        if (GameData::Text(key, "id") == itemId) return key;
    return "";
}

void UserConsumables::ResetBattleRoyal() {
    // The loot names a table entry in gives, and that entry holds the ItemID. Has keeps items that
    // the player never found from being entered with amount 0.
    for (const std::string& loot : GameData::Items("BR_Resources"))
        if (const int id = GameData::Whole(GameData::Text(loot, "gives"), "ItemID"); Has(id)) SetItem(id, 0, 1);
}

std::string UserConsumableData::KeyOf(int id) {
    for (const std::string& key : GameData::Items("Consumables"))
        if (GameData::Whole(key, "ItemID") == id) return key;
    return "";
}
bool UserConsumableData::IsOfType(int id, CONSUMABLE_TYPE type) {
    // The name of the enum member is compared with the table's text, so renaming a member breaks
    // the match.
    return Text::EqualsIgnoringCase(GameData::Text(KeyOf(id), "type"), PrintMember(int(type), MembersOf(type)));
}

void UserConsumableData::Equip(int id) {
    // The new item takes the place of the one of its type: with 4 and 7 equipped, a 5 of the same
    // type as 4 leaves 5 and 7.
    const auto sameType = std::ranges::find_if(_used, [&](int one) { return GameData::Text(KeyOf(one), "type") == GameData::Text(KeyOf(id), "type"); });
    if (sameType == _used.end()) _used.push_back(id);
    else *sameType = id;
    onEquipItemUpdated();
}
void UserConsumableData::UnEquip(int id) {
    std::erase(_used, id);
    onEquipItemUpdated();
}
bool UserConsumableData::IsEquipped(int id) const { return std::ranges::count(_used, id); }
