/*
 * Describes one item for sale by joining its table fields with what its ItemKind can do and what
 * the player has. The constructor reads the fixed fields, while level, ownership and upgrade price
 * are asked anew at each call. An ItemKind may lack some of its functions, so these are tested
 * before they are called. Buy and Upgrade both pay through ShopPurchaseManager.
 */
#include "ShopItem.h"

#include <algorithm>

#include "AddToPlayer.h"
#include "BlueprintPack.h"
#include "ConfigurationValues.h"
#include "Engine/Data/GameData.h"
#include "Engine/Data/Localization.h"
#include "ItemKind.h"
#include "PrizeManager.h"
#include "ShopPurchaseManager.h"
#include "UserData.h"

ShopItem::ShopItem(PrizeType type, const std::string& key) : ItemId(key), Type(type), price(Price::GetPrice(key)) {
    const auto number = [&](const char* field) { return GameData::Whole(key, field); };
    id = number("ItemID");
    rank = number("Rank");
    OpenLevel = number("LevelToOpen");
}

Price ShopItem::GetUpgradePrice() const { return Price::GetUpgradePrice(ItemId, Level()); }

const ItemKind& ShopItem::Kind() const { return ItemKind::Of(Type); }
std::string ShopItem::Title() const { return Localization::Text(ItemKind::Fill(Kind().title, ItemId)); }
std::string ShopItem::Description() const { return Localization::Text(ItemKind::Fill(Kind().description, ItemId)); }
Texture ShopItem::Picture() const { return PrizeManager::GetTexture(Type, ItemId); }
int ShopItem::Grade() const {
    constexpr int begins[] = {5, 10, 18};  // levels
    if (Type == PrizeType::BR_PRINT_PACK) return BlueprintPack(ItemId).Grade();
    // Counts the bounds that the level has reached: level 4 gives 1, level 5 gives 2, level 10
    // gives 3 and level 18 gives 4. What costs energy is always 5.
    return price.Currency == Currency::Energy ? 5 : 1 + int(std::ranges::upper_bound(begins, OpenLevel) - begins);
}

// What the player has stays there after its season, or he could never put it on or take it off again.
bool ShopItem::IsShown() const {
    constexpr int hidden = -1, halloween = 2, winter = 3, prize = -2;
    const auto isThere = [&](const char* season) {
        return ConfigurationValues::GetConfigBool(season) || PrizeManager::CheckWeHaveThis(Type, ItemId);
    };
    // The two seasonal ranks show by configuration or possession, a prize by possession alone, and
    // a hidden item not even then. Other ranks always show.
    if (rank == halloween) return isThere("EnableHelloweenItems");
    if (rank == winter) return isThere("EnableWinterItems");
    if (rank == prize) return PrizeManager::CheckWeHaveThis(Type, ItemId);
    return rank != hidden;
}
bool ShopItem::IsOpen() const { return UserData::Level >= OpenLevel; }
bool ShopItem::IsOwned() const {
    if (price.Currency == Currency::Free) return true;
    // What is counted is owned only while some is left, so once used up it can be a first purchase
    // again in Buy.
    return Kind().amount ? Kind().amount(ItemId) > 0 : PrizeManager::CheckWeHaveThis(Type, ItemId);
}
bool ShopItem::IsWorn() const { return IsOwned() && Kind().isWorn && Kind().isWorn(ItemId); }
int ShopItem::Count() const { return std::max(1, GameData::Whole(ItemId, "ShopCount")); }
int ShopItem::Level() const { return Kind().level ? Kind().level(ItemId) : 0; }

// Whoever restocks what he had keeps his choice.
bool ShopItem::Buy() const {
    // Has to be asked before paying, since afterwards he owns it.
    const bool isFirst = !IsOwned();
    const Prize goods{Type, ItemId, "", Count()};
    if (!IsOpen() || !ShopPurchaseManager::Buy(price, CurrencyLogCategory::BUY_GOODS, goods)) return false;
    // `isWorn` is called here without a test of its own, so a kind that has `wear` must have it
    // too.
    if (isFirst && Kind().wear && !Kind().comesBlank && !Kind().isWorn(ItemId)) Kind().wear(ItemId);
    return true;
}
// What everybody has is kept as his own from its first upgrade on.
bool ShopItem::Upgrade() const {
    const ItemKind& kind = Kind();
    return kind.upgrade && ShopPurchaseManager::Buy(GetUpgradePrice(), CurrencyLogCategory::UPGRADE, ItemId, [&] {
        // Asks the kind itself, because IsOwned says yes to whatever is free. Keeping comes before
        // the upgrade, so that there is something of his own to raise.
        if (price.Currency == Currency::Free && !kind.isOwned(ItemId)) kind.keep(ItemId);
        return AddToPlayer::UpgradeItemNow(ItemId);
    });
}
