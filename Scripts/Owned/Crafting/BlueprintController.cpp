/*
 * Keeps the list of craftable items, built once from the tables, and lays over it the blueprints,
 * levels and other belongings of the signed-in player. What he is given goes through Give, which
 * applies and saves it, or leaves it with Copy while writing isn't allowed. Loading starts from
 * the state of a new player and then puts in what was stored. Others hold pointers into the item
 * list, so it must not grow or be reordered after the constructor.
 */
#include "BlueprintController.h"

#include <algorithm>

#include "ArmorSlot.h"
#include "ConfigurationValues.h"
#include "Dal/DAL/Api/BattleRoyaleAPI.h"
#include "Engine/Data/GameData.h"
#include "Engine/Log/Log.h"
#include "Engine/Maths/Random.h"
#include "Engine/Text/Text.h"
#include "PrizeType.h"

using BattleRoyale::Item;

ServerCopy BlueprintController::Copy{
    DAL::Legacy::BattleRoyaleAPI::Data.set, &BlueprintController::LoadData, &BlueprintController::TakeGift};

BlueprintController::BlueprintController() {
    const auto add = [this](const std::string& key, PrizeType type, int slot) {
        // Ranks in the tables count from 1, here from 0. A Rank below 1 keeps the entry out of the
        // list.
        const int rank = GameData::Whole(key, "Rank") - 1;
        if (rank >= 0) _myItemsData.push_back({.type = type, .slot = slot, .rank = rank, .name = key});
    };
    for (const std::string& key : GameData::Items("BR_Armor"))
        add(key, PrizeType::ARMOR, int(ReadArmorSlot(GameData::Text(key, "Type"))));
    for (const std::string& key : GameData::Items("BR_Guns"))
        add(key, PrizeType::GUN, GameData::Whole(key, "Slot") - 1);
    // Comes last, since it sets levels and prints on the items added above.
    BeginAnew();
}
// Everybody has a blueprint of the simplest item for each slot.
void BlueprintController::BeginAnew() {
    // The comparison gives 1 or 0 for both fields: an item of rank 0 gets level 1 and one print,
    // the others get nothing. What is crafted in a match is not touched.
    for (Item& item : _myItemsData) item.level = item.prints = item.rank == 0;
    _chance = 1;
    _equipItems.clear();
    _gunSets.clear();
}

// Also takes a rank that doesn't exist, such as the -1 that comes from asking for the item below
// the lowest, and answers with nullptr.
Item* BlueprintController::GetItem(PrizeType type, int slot, int rank) {
    const auto isIt = [&](const Item& item) { return item.type == type && item.slot == slot && item.rank == rank; };
    const auto found = std::ranges::find_if(_myItemsData, isIt);
    return found == _myItemsData.end() ? nullptr : &*found;
}
Item* BlueprintController::Find(const std::string& name) {
    const auto found = std::ranges::find(_myItemsData, name, &Item::name);
    return found == _myItemsData.end() ? nullptr : &*found;
}
int BlueprintController::GetUpgradeLevel(const std::string& name) {
    const Item* const item = Find(name);
    return item ? item->level : 0;
}

// --- In a match

void BlueprintController::ForgetCreated() {
    for (Item& item : _myItemsData) item.created = false;
    onChanged();
}
// Only marks the item as owned in this match. Unlike Item::GiveToPlayer it doesn't call onGiven,
// so nothing is put on the player.
void BlueprintController::PickupItem(const std::string& name) {
    if (Item* const item = Find(name)) item->created = true;
    onChanged();
}

// --- What the player is given

// Once.
static void AddEach(const std::vector<int>& ids, std::vector<int>& owned) {
    // Looks into the list that is growing, so an id that comes twice in ids is also added just
    // once.
    for (const int id : ids)
        if (!std::ranges::count(owned, id)) owned.push_back(id);
}

// Before the server has said what he owns it waits, also over a restart.
struct BlueprintController::Gift {
    std::vector<std::string> prints;
    std::vector<int> gunSets, equipItems;

    DESCRIBE(Gift, (), (prints, gunSets, equipItems))
};
void BlueprintController::Give(const Gift& gift) {
    // The gift is kept as text and nothing is applied yet. TakeGift reads the same text and comes
    // back here, so Gift must stay readable from what was written.
    if (!Copy.MayWrite()) return Copy.Keep(Json::Write(gift));
    for (const std::string& name : gift.prints) {
        Item* const item = Find(name);
        if (!item) continue;
        item->prints++;
        // The first print unlocks the item at level 1, and still counts towards the next upgrade.
        // Higher levels stay as they are.
        item->level = std::max(item->level, 1);
    }
    // Gun sets may repeat, one entry for each that was given, while equip items are kept once.
    _gunSets.insert(_gunSets.end(), gift.gunSets.begin(), gift.gunSets.end());
    AddEach(gift.equipItems, _equipItems);
    SaveData();
}
void BlueprintController::TakeGift(const std::string& text) {
    Gift gift;
    if (Json::Read(text, gift)) Instance().Give(gift);
}

void BlueprintController::ApplyReward(const std::vector<Item*>& items) {
    Gift gift;
    for (const Item* const item : items) gift.prints.push_back(item->name);
    Give(gift);
}
void BlueprintController::AddGunSet(int id) { Give({.gunSets = {id}}); }
void BlueprintController::AddEquipItem(int id) { Give({.equipItems = {id}}); }
Item* BlueprintController::GetRewardBlueprint(int neededRank, const std::vector<Item*>& given) {
    std::vector<Item*> fitting;
    for (Item& item : _myItemsData) {
        // Counts the prints promised in the same reward but not yet applied. With 3 prints, 2 more
        // in given and a MaxPrints of 5, the item no longer fits. The comparison is by address, so
        // given must hold pointers from this list.
        const int prints = item.prints + int(std::ranges::count(given, &item));
        if (item.rank == neededRank && prints < item.MaxPrints()) fitting.push_back(&item);
    }
    return fitting.empty() ? nullptr : fitting[size_t(Random::Between(0, int(fitting.size())))];
}
// The setting is a list by rank, separated by commas: from "5,10,20" rank 1 gets 10. A rank beyond
// its end gets 0, and so does a negative one, which turns into a huge size_t.
int BlueprintController::GetCompensation(int itemRank) {
    const std::string list = ConfigurationValues::GetConfigurationStringByPlatform("BattleRoyalePrintCompensation");
    const std::vector<std::string> gems = Text::Split(list, ',');
    return size_t(itemRank) < gems.size() ? std::atoi(gems[size_t(itemRank)].c_str()) : 0;
}
// Goes by isUnlocked, so during a match an item that was merely crafted counts as well.
bool BlueprintController::HaveAll(PrizeType type) {
    return std::ranges::all_of(_myItemsData, [&](const Item& item) { return item.type != type || item.isUnlocked(); });
}

// --- What the server keeps

namespace {
    // Stored names are cut to one letter, so "slot" is kept as "s". Fields of one struct must
    // therefore begin with different letters, and renaming one can make stored data unreadable.
    std::string FirstLetter(const std::string& field) { return field.substr(0, 1); }

    struct ItemForSave {
        int slot = 0, rank = 0, level = 0, prints = 0;
        int type = 0;  // 1: armor

        static std::string NameInJson(const std::string& field) { return FirstLetter(field); }
        DESCRIBE(ItemForSave, (), (slot, rank, level, prints, type))
    };
    struct ResponseForSave {
        float chance = 1;
        // Optional, because stored text may lack these lists; Read then takes them as empty.
        std::optional<std::vector<ItemForSave>> items;
        std::optional<std::vector<int>> equipItems, gunSets;

        static std::string NameInJson(const std::string& field) { return FirstLetter(field); }
        DESCRIBE(ResponseForSave, (), (chance, items, equipItems, gunSets))
    };
    struct ResponseForLoad {
        std::string data;

        DESCRIBE(ResponseForLoad, (), (data))
    };
}

// The server puts the text between quotes as it comes.
static std::string Quoted(const std::string& text) { return Text::Replace(text, "\"", "\\\""); }
// Undoes Quoted, for text that never went through the server and so still has its backslashes.
static std::string Unquoted(const std::string& text) { return Text::Replace(text, "\\\"", "\""); }

// Listeners are told even when nothing may be written, since the values here have changed anyway.
void BlueprintController::SaveData() {
    onChanged();
    if (!Copy.MayWrite()) return;
    // Filled by position, so it depends on the order of the fields in ResponseForSave.
    ResponseForSave all{_chance, std::vector<ItemForSave>(), _equipItems, _gunSets};
    for (const Item& item : _myItemsData)
        all.items->push_back({item.slot, item.rank, item.level, item.prints, item.type == PrizeType::ARMOR});
    DAL::Legacy::BattleRoyaleAPI::Set(Quoted(Json::Write(all)));
}

Routine BlueprintController::LoadData() {
    const auto reply = Copy.Asked(DAL::Legacy::BattleRoyaleAPI::Get());
    co_await reply->WaitUntilComplete();
    std::string answer;
    if (Copy.TakeChoice(reply, answer) && !Instance().Read(answer)) Copy.SetLoaded(false);
}
// What the tables don't have any more is left out. Nothing stays of whoever was signed in before. What can't be read
// counts as not loaded, or the next change would replace it.
bool BlueprintController::Read(const std::string& answer) {
    // Before anything is read, so that a failure also leaves a new player's state and not that of
    // the previous account.
    BeginAnew();
    ResponseForLoad kept;
    ResponseForSave all;
    const bool isUnsent = !Copy.Unsent().empty();
    // Unsent text is what SaveData passed on, without the "data" wrapper of a server reply, so it
    // goes straight into kept.data. An empty answer or empty data is no error: the player simply
    // keeps the starting state.
    if (isUnsent) kept.data = Unquoted(answer);  // as it waits here
    const bool isThere = isUnsent || answer.empty() || Json::Read(answer, kept);
    if (!isThere || (!kept.data.empty() && !Json::Read(kept.data, all))) {
        Log::Error("The player's blueprints can't be read");
        return false;
    }
    _chance = all.chance;
    AddEach(all.equipItems.value_or(std::vector<int>()), _equipItems);
    _gunSets = all.gunSets.value_or(std::vector<int>());
    // Items that the stored text doesn't mention keep what BeginAnew gave them.
    for (const ItemForSave& one : all.items.value_or(std::vector<ItemForSave>())) {
        Item* const item = GetItem(one.type == 1 ? PrizeType::ARMOR : PrizeType::GUN, one.slot, one.rank);
        if (!item) continue;
        item->level = one.level;
        item->prints = one.prints;
    }
    // Only now, when all of it is in place, as listeners read the items at once.
    onChanged();
    return true;
}
