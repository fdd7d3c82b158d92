/*
 * Fills an entry from the game's tables by its key and prices its next upgrade.
 */
#include "ShopItem.h"

#include "ItemKind.h"
#include "PropManager.h"

// Members are set up in the order of their declaration, so ItemId already holds the key when
// GetPrice reads it.
ShopItem::ShopItem(PrizeType type, const std::string& key, const char* levelField) : ItemId(key), Type(type), price(GetPrice()) {
    const auto number = [&](const char* field) { return PropManager::GameDataGetInt(key, field); };
    id = number("ItemID");
    rank = number("Rank");
    tier = number("Tier");
    OpenLevel = number(levelField);
}

Price ShopItem::GetUpgradePrice() const {
    const auto level = ItemKind::Of(Type).level;
    return Price::GetUpgradePrice(ItemId, level ? level(ItemId) : 0);
}
