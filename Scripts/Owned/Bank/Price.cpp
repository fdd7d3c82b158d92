/*
 * Makes prices from a plain count or from the tables, where an item names both amount and
 * currency. Each way ends in the first GetPrice, which applies the sale.
 */
#include "Price.h"

#include "Engine/Data/GameData.h"
#include "Engine/Log/Log.h"
#include "Extenders.h"
#include "GameDataValues.h"

const Price& Price::INVALID() {
    // Made at the first call, not at startup, when Currency::Free might not be set yet.
    static const Price invalid{-666, -666, ::Currency::Free};
    return invalid;
}

static Currency::Pointer CurrencyOf(const std::string& item, const char* field) {
    return Currency::Get(ToEnum<CurrencyType>(GameDataValues::GameDataGetString(item, field)), item);
}

Price Price::GetPrice(int count, const ::Currency::Pointer& currency, float saleCoeff) {
    // Rounds down, also below zero: 99 at 0.5 costs 49, while -99 gives -50.
    return {int(std::floor(float(count) * saleCoeff)), count, currency};
}
Price Price::GetPrice(const std::string& itemKey) {
    return GetPrice(GameData::Whole(itemKey, "Price"), CurrencyOf(itemKey, "Currency"));
}

Price Price::GetUpgradePrice(const std::string& itemName, int level) {
    const std::vector<std::string> prices = GameDataValues::GameDataGetStringArray(itemName, "UpgradePrices");
    // The level is the index of the step that leaves it: three prices serve levels 0 to 2, and
    // level 3 has none.
    if (level < 0 || level >= int(prices.size())) return INVALID();
    try {
        const auto price = int(ReadWhole(prices[size_t(level)], INT32_MIN, INT32_MAX));
        return GetPrice(price, CurrencyOf(itemName, "UpgradeCurrency"));
    } catch (const BadValue&) {
        Log::Warning(itemName + " has no price for an upgrade from level " + std::to_string(level));
        return INVALID();
    }
}
