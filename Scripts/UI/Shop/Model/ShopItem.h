#pragma once
#include <string>

#include "PrizeType.h"

// An entry of a catalogue of the shop.
struct ShopItem {
    int id = 0;
    std::string ItemId;  // its key in the game's tables
    std::string SlotSortingName, ShopCategory, ResourcePath;
    int OpenLevel = 0, rank = 0;
    PrizeType Type = PrizeType::GUN;
};
