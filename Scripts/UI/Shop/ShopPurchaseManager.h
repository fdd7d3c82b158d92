#pragma once
#include "Price.h"

// Takes the money for whatever the game sells for its own currencies. The buyer hands the goods over once this has said yes,
// in the same frame: then price and goods are kept and sent together. Goods of a list that could not be loaded wait in memory until it is,
// so sell nothing while ServerCopy::IsAnyMissing().
class ShopPurchaseManager {
public:
    // When there is too little, the player is told.
    static bool CanBuy(const Price& purchasePrice);
    static bool Buy(const Price& buyPrice, CurrencyLogCategory buyContext, const std::string& itemName = "");

    static int GetSpended(CurrencyType type);  // since the game was installed
    static int GetSpendedOnLevel(CurrencyType type);
};
