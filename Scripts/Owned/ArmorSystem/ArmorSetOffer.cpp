#include "ArmorSetOffer.h"

#include <algorithm>

#include "ArmorSet.h"
#include "ItemKind.h"
#include "Prize.h"
#include "PrizeType.h"
#include "ShopPurchaseManager.h"

ArmorSetOffer::ArmorSetOffer(const std::string& set) : _set(set) {
    for (const ArmorSlot slot : ArmorSet::Slots)
        if (const std::string key = ArmorSet{set, set, set, set}.GetKeyInSlot(slot); !key.empty()) _pieces.emplace_back(key);
}

std::vector<ArmorItem> ArmorSetOffer::Missing() const {
    std::vector<ArmorItem> missing;
    std::ranges::copy_if(_pieces, std::back_inserter(missing), [](const ArmorItem& piece) { return !piece.IsOwned(); });
    return missing;
}
Price ArmorSetOffer::GetAllSetPrice() const {
    const std::vector<ArmorItem> missing = Missing();
    if (missing.empty()) return Price::INVALID();
    int sum = 0;
    for (const ArmorItem& piece : missing) sum += piece.price.Value;
    return Price::GetPrice(sum, missing[0].price.Currency);
}
bool ArmorSetOffer::IsOpen() const { return std::ranges::all_of(Missing(), &ArmorItem::IsOpen); }

bool ArmorSetOffer::Buy() const {
    const std::vector<ArmorItem> missing = Missing();
    const ItemKind& armor = ItemKind::Of(PrizeType::ARMOR);
    const auto canBeGiven = [&](const ArmorItem& piece) { return armor.number(piece.ItemId) >= 0; };
    if (missing.empty() || !IsOpen()) return false;
    return ShopPurchaseManager::Buy(GetAllSetPrice(), CurrencyLogCategory::BUY_GOODS, _set, [&] {
        if (!std::ranges::all_of(missing, canBeGiven)) return false;
        for (const ArmorItem& piece : missing) Prize{PrizeType::ARMOR, piece.ItemId}.Give();  // what fails with one doesn't keep the others from him
        for (const ArmorItem& piece : _pieces) armor.wear(piece.ItemId);
        return Missing().empty();
    });
}
