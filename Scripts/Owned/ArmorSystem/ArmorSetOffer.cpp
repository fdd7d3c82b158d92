/*
 * Sells the armor of one set as a bundle. The constructor keeps the pieces that the shop shows;
 * what is missing, what it costs and whether it is open are worked out anew from ownership at each
 * call. Buy builds on all three and hands the giving to ShopPurchaseManager as a callback.
 */
#include "ArmorSetOffer.h"

#include <algorithm>

#include "ArmorSet.h"
#include "ItemKind.h"
#include "Prize.h"
#include "PrizeType.h"
#include "ShopPurchaseManager.h"

ArmorSetOffer::ArmorSetOffer(const std::string& set) : _set(set) {
    for (const ArmorSlot slot : ArmorSet::Slots) {
        const std::string key = ArmorSet{set, set, set, set}.GetKeyInSlot(slot);
        if (key.empty()) continue;
        const ShopItem piece(PrizeType::ARMOR, key);
        if (piece.IsShown()) _pieces.push_back(piece);
    }
}

std::vector<ShopItem> ArmorSetOffer::Missing() const {
    std::vector<ShopItem> missing;
    std::ranges::copy_if(_pieces, std::back_inserter(missing), [](const ShopItem& piece) { return !piece.IsOwned(); });
    return missing;
}
Price ArmorSetOffer::GetAllSetPrice() const {
    const std::vector<ShopItem> missing = Missing();
    if (missing.empty()) return Price::INVALID();
    int sum = 0;
    for (const ShopItem& piece : missing) sum += piece.price.Value;
    // The sum takes the currency of the first missing piece, so the pieces of a set must share
    // one.
    return Price::GetPrice(sum, missing[0].price.Currency);
}
bool ArmorSetOffer::IsOpen() const { return std::ranges::all_of(Missing(), &ShopItem::IsOpen); }

bool ArmorSetOffer::Buy() const {
    const std::vector<ShopItem> missing = Missing();
    const ItemKind& armor = ItemKind::Of(PrizeType::ARMOR);
    const auto canBeGiven = [&](const ShopItem& piece) { return armor.number(piece.ItemId) >= 0; };
    if (missing.empty() || !IsOpen()) return false;
    return ShopPurchaseManager::Buy(GetAllSetPrice(), CurrencyLogCategory::BUY_GOODS, _set, [&] {
        // Checked for all before the first is given, so one unknown piece refuses the whole set.
        if (!std::ranges::all_of(missing, canBeGiven)) return false;
        // What fails with one doesn't keep the others from him.
        for (const ShopItem& piece : missing) Prize{PrizeType::ARMOR, piece.ItemId}.Give();
        for (const ShopItem& piece : _pieces) armor.wear(piece.ItemId);
        // Asks ownership again: giving counts as done only when nothing is missing any more.
        return Missing().empty();
    });
}
