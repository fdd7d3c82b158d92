#pragma once
#include <optional>

#include "Price.h"
#include "Prize.h"

// Something that the bank sells, for money or for gems.
struct IAP_ItemData {
    std::string itemId;  // also of the store
    Price price;
    Prize reward;
    int reward_free = 0;  // how many of them are a present, against the smallest pack

    bool CostsMoney() const { return price.Currency == Currency::Real; }
    std::string PriceText() const;
};

// All that the bank sells, as the configuration says: a line of
// "IAPList_". What costs money also stands in the store's price list.
class PurchaseCatalog {
public:
    static std::vector<IAP_ItemData> Items();
    static std::optional<IAP_ItemData> Get(const std::string& itemId);
};
