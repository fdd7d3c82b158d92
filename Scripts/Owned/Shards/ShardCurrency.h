#pragma once
#include "Currency.h"

// The shards of one item, as money that only buys it.
class ShardCurrency : public Currency {
public:
    explicit ShardCurrency(std::string itemKey)
        : Currency(CurrencyType::SHARDS, CurrencyAnalyticsType::None), _itemKey(std::move(itemKey)) {}

    int GetUserBalance() const override;
    int NeedToGet() const;
    bool CanGet() const { return GetUserBalance() >= NeedToGet(); }
    std::string GetCountString() const;  // "12/40"

private:
    ServerCopy* Copy() const override;
    void Store(int balance) const override;
    std::string _itemKey;
};
