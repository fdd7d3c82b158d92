/*
 * Presents the shards of one item as a currency: ShardsData holds the balance, the game data the
 * price, and 7 of 20 reads "7/20".
 */
#include "ShardCurrency.h"

#include "PropManager.h"
#include "ShardsData.h"

int ShardCurrency::GetUserBalance() const { return ShardsData::GetAmount(_itemKey); }
bool ShardCurrency::Store(int balance) const { return ShardsData::SetAmount(_itemKey, balance); }
int ShardCurrency::NeedToGet() const { return PropManager::GameDataGetInt(_itemKey, "Price"); }
std::string ShardCurrency::GetCountString() const { return std::to_string(GetUserBalance()) + "/" + std::to_string(NeedToGet()); }
