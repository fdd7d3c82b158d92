#pragma once
#include <functional>

#include "Engine/Events/HandlerList.h"
#include "Price.h"
#include "Prize.h"

// Sells whatever the game sells for its own currencies. Paying and handing over are
// one thing: both happen or neither, whenever the game or the connection ends. Nothing
// is sold while anything that he owns is not loaded yet. Who is refused is told why.
class ShopPurchaseManager {
public:
    // What the player can have once is sold once.
    static bool Buy(const Price& buyPrice, CurrencyLogCategory buyContext, const Prize& goods);
    // For goods that are no prize. `handOver` gives them at once and answers
    // whether it did; only then they are paid, and else he reads `whyNot`.
    static bool Buy(const Price& buyPrice, CurrencyLogCategory buyContext, const std::string& itemName,
        const std::function<bool()>& handOver, const char* whyNot = "shop.withheld");
    static bool CanBuy(const Price& purchasePrice);  // whether there is enough
    static bool MaySell();                           // whether anything can be sold now
    // Somebody wants what he can't pay. The bank tells him, and leads him to where he gets more.
    static inline HandlerList<const Price&> onTooLittle;

    static int GetSpended(CurrencyType type);  // since the game was installed
    static int GetSpendedOnLevel(CurrencyType type);
};
