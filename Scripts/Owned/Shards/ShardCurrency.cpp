/*
 * Answers for one item's key by passing balance, price and storing on to ShardsData, which holds
 * the numbers, so nothing is cached here.
 */
#include "ShardCurrency.h"

#include "ShardsData.h"

int ShardCurrency::GetUserBalance() const { return ShardsData::GetAmount(_itemKey); }
ServerCopy* ShardCurrency::Copy() const { return &ShardsData::Copy; }
void ShardCurrency::Store(int balance) const { ShardsData::SetAmount(_itemKey, balance); }
int ShardCurrency::NeedToGet() const { return ShardsData::NeededFor(_itemKey); }
std::string ShardCurrency::GetCountString() const {
    return std::to_string(GetUserBalance()) + "/" + std::to_string(NeedToGet());
}
