#pragma once
#include "Price.h"
#include "Prize.h"

struct ItemKind;

// An entry of a catalogue of the shop.
struct ShopItem {
    int id = 0;
    std::string ItemId;        // its key in the game's tables
    std::string ShopCategory;  // the page of the shop that it stands on
    int OpenLevel = 0;
    PrizeType Type{};
    int rank = 0;  // whether it is for sale, and in which season
    Price price;

    ShopItem() = default;
    ShopItem(PrizeType type, const std::string& key);  // as the game's tables describe it

    Price GetUpgradePrice() const;  // from the level that the player has; from the first one while he doesn't own it

    const ItemKind& Kind() const;
    std::string Title() const;
    std::string Description() const;
    Texture Picture() const;
    int Grade() const;  // 1 to 5: how far in the game it comes

    bool IsShown() const;  // it is for sale in this season, or the player has it
    bool IsOpen() const;   // the player has its level
    bool IsOwned() const;  // also what everybody has
    bool IsWorn() const;
    int Count() const;  // that one buys at once
    int Level() const;  // of upgrades

    // They answer whether it was done; who is refused has been told why.
    bool Buy() const;  // what one has once is worn at once
    bool Upgrade() const;
};
