/*
 * Joins three sources: the table gives an item's key, number and slot, the blueprints say what is
 * owned, and the account's settings hold what is chosen. A choice is stored without asking whether
 * it is owned; that is checked when it is read.
 */
#include "BattleRoyaleEquipData.h"

#include <algorithm>

#include "BlueprintController.h"
#include "Engine/Data/GameData.h"
#include "Engine/Data/StoredSettings.h"

static constexpr const char* table = "BR_TrailsMechanisms";

static const std::vector<int>& Owned() { return BlueprintController::Instance().EquipItems(); }

int BattleRoyaleEquipData::NumberOf(const std::string& key) {
    return GameData::SchemaOf(key) == table ? GameData::Whole(key, "ItemID") : -1;
}
bool BattleRoyaleEquipData::Has(const std::string& key) {
    const int id = NumberOf(key);
    // The plain ones count without being in the list. A key of another table has -1, which fails
    // all three tests.
    return id == DEFAULT_FLIER || id == DEFAULT_TRAIL || (id >= 0 && std::ranges::count(Owned(), id));
}

std::string BattleRoyaleEquipData::GetNameById(int id) {
    for (const std::string& key : GameData::Items(table))
        if (GameData::Whole(key, "ItemID") == id) return key;
    return "";
}
std::string BattleRoyaleEquipData::GetSlotById(int id) { return GameData::Text(GetNameById(id), "Slot"); }
bool BattleRoyaleEquipData::IsUserHaveItem(int id) { return Has(GetNameById(id)); }
bool BattleRoyaleEquipData::HasMoreThanPlain(const std::string& slot) {
    const auto isBetter = [&](int id) { return id != DEFAULT_FLIER && id != DEFAULT_TRAIL && GetSlotById(id) == slot; };
    return std::ranges::any_of(Owned(), isBetter);
}

int BattleRoyaleEquipData::Current(const char* setting, int plain) {
    const int id = StoredSettings::Account().Get(setting, plain);
    // Only the answer falls back to the plain one. The setting stays, so the choice counts again
    // if the item is owned later.
    return IsUserHaveItem(id) ? id : plain;
}
void BattleRoyaleEquipData::Equip(int id) {
    // The slot in the table decides which setting is written; a number with neither slot changes
    // nothing.
    const std::string slot = GetSlotById(id);
    if (slot == "Fliers") StoredSettings::Account().Set("br_user_cur_flier", id);
    if (slot == "Lines") StoredSettings::Account().Set("br_user_cur_trail", id);
}
void BattleRoyaleEquipData::AddItem(int id) {
    // A number that the table doesn't know is neither added nor used.
    if (GetNameById(id).empty()) return;
    BlueprintController::Instance().AddEquipItem(id);
    Equip(id);
}
