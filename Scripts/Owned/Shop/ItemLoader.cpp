#include "ItemLoader.h"

#include <algorithm>

#include "ConfigurationValues.h"
#include "Engine/Data/GameData.h"
#include "Engine/Log/Log.h"
#include "ItemKind.h"
#include "PrizeManager.h"
#include "PrizeType.h"
#include "ShopNotifier.h"

using enum PrizeType;

// An item stands on the page that a field of it names, or all of a table on one.
static constexpr struct {
    const char* category;
    PrizeType type;
    const char *table, *field = "Slot", *page = "";  // only this page
} shelves[] = {
    {"BattleRoyal", FLY_PARASHUTE, "BR_TrailsMechanisms", "Slot", "Fliers"},
    {"BattleRoyal", FLY_TRAIL, "BR_TrailsMechanisms", "Slot", "Lines"},
    {"BattleRoyal", BR_PRINT_PACK, "BR_PrintPacks", "", "Blueprints"},
    {"GunSets", BR_GUN_SET, "BR_GunSets"},
    {"Hero", SKIN, "Skins", "", "1"},
    {"Hero", CUSTOM_SKIN, "CustomSkins", "", "2"},
    {"Hero", EMOTION, "Emotions", "", "3"},
    {"Hero", SUIT, "Suits", "", "4"},
    {"Guns", GUN, "PlayerGuns"},
    {"Armor", ARMOR, "Armor", "Type"},
    {"Consumable", HEALTH, "Health"},
    {"Consumable", GRENADE, "Grenades"},
};

// What he has stays there after its season, or he could never put it on or take it off again.
static bool IsShown(const ShopItem& item) {
    constexpr int hidden = -1, halloween = 2, winter = 3, prize = -2;
    const auto isThere = [&](const char* season) { return ConfigurationValues::GetConfigBool(season) || PrizeManager::CheckWeHaveThis(item.Type, item.ItemId); };
    if (item.rank == halloween) return isThere("EnableHelloweenItems");
    if (item.rank == winter) return isThere("EnableWinterItems");
    if (item.rank == prize) return PrizeManager::CheckWeHaveThis(item.Type, item.ItemId);
    return item.rank != hidden;
}

std::vector<std::string> ItemLoader::Categories() {
    std::vector<std::string> all;
    for (const auto& shelf : shelves)
        if (!std::ranges::count(all, shelf.category)) all.push_back(shelf.category);
    return all;
}

std::vector<ShopItem> ItemLoader::GetItemList(const std::string& category) {
    std::vector<ShopItem> items;
    bool isKnown = false;
    for (const auto& shelf : shelves) {
        if (category != shelf.category) continue;
        isKnown = true;
        for (const std::string& key : GameData::Items(shelf.table)) {
            const std::string page = *shelf.field ? GameData::Text(key, shelf.field) : shelf.page;
            if (*shelf.page && page != shelf.page) continue;
            ShopItem item(shelf.type, key);
            item.ShopCategory = page;
            if (IsShown(item)) items.push_back(std::move(item));
        }
    }
    if (!isKnown) Log::Warning("Data for " + category + " not implemented");
    return items;
}

std::vector<ShopItem> ItemLoader::GetPage(const std::string& category, const std::string& page) {
    std::vector<ShopItem> items = GetItemList(category);
    std::erase_if(items, [&](const ShopItem& item) { return item.ShopCategory != page; });
    std::ranges::stable_sort(items, {}, [](const ShopItem& item) { return std::pair(!item.IsOwned(), item.OpenLevel); });
    return items;
}

std::vector<ShopItem> ItemLoader::PickBest(std::vector<ShopItem> page, size_t count) {
    if (page.size() <= count) return page;
    enum Group { Worn, New, Open, Closed, Owned };
    const auto groupOf = [](const ShopItem& item) {
        if (item.IsWorn()) return Worn;
        if (ShopNotifier::IsNew(item)) return New;  // he was told of it, so he must find it
        return item.IsOwned() && !item.Kind().amount ? Owned : item.IsOpen() ? Open : Closed;
    };
    std::ranges::stable_sort(page, {}, [&](const ShopItem& item) {
        const Group group = groupOf(item);
        return std::pair(group, group == Closed ? item.OpenLevel : -item.OpenLevel);
    });
    const auto next = std::ranges::find(page, Closed, groupOf), last = page.begin() + long(count) - 1;
    if (next != page.end() && next > last) std::rotate(last, next, next + 1);
    page.resize(count);
    return page;
}
