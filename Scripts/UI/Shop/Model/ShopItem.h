#pragma once
#include "Price.h"
#include "PrizeType.h"

// An entry of a catalogue of the shop.
struct ShopItem {
    int id = 0;
    std::string ItemId;  // its key in the game's tables
    std::string SlotSortingName, ShopCategory, ResourcePath;
    int OpenLevel = 0;
    PrizeType Type = PrizeType::GUN;
    int rank = 0;  // -1: it isn't shown
    int tier = 0;
    Price price;

    ShopItem() = default;
    ShopItem(PrizeType type, const std::string& key, const char* levelField);  // as the game's tables describe it

    Price GetPrice() const { return Price::GetPrice(ItemId); }
    Price GetUpgradePrice() const;  // from the level that the player has; from the first one while he doesn't own it
    std::string ToString() const { return "<" + ItemId + ">"; }
};
