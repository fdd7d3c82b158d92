/*
 * Keeps the player's shard counts in memory, loaded from the server and sent back as a whole list
 * after a change. A record is found by type and catalog number, both derived from the item's key.
 * AddAmount goes through SetAmount, which also hands out the item when its currency says that it
 * can be got.
 */
#include "ShardsData.h"

#include <algorithm>

#include "AddToPlayer.h"
#include "Dal/DAL/Api/ShardsAPI.h"
#include "Engine/Log/Log.h"
#include "Prize.h"
#include "PrizeManager.h"
#include "ShardCurrency.h"
#include "UserSuits.h"

ServerCopy ShardsData::Copy{&ShardsData::Load};

Routine ShardsData::Load() {
    const auto reply = DAL::Legacy::ShardsAPI::GetAll();
    co_await reply->WaitUntilComplete();
    // A reply that yields no items leaves the old list in place.
    if (const auto* const items = Copy.Take(reply)) _items = *items;
}

ShardsData::Info* ShardsData::Find(PrizeType type, int id) {
    const auto found = std::ranges::find_if(_items, [&](const Info& info) { return info.Type == uint8_t(type) && info.Id == id; });
    // Points into _items, so it must not be used after the list has grown.
    return found == _items.end() ? nullptr : &*found;
}

int ShardsData::GetAmount(const std::string& itemKey) {
    const PrizeType type = PrizeManager::GetItemType(itemKey);
    const Info* info = Find(type, Prize{type, itemKey}.GetCatalogID());
    return info ? info->Amount : 0;
}

static void Grant(const std::string& itemKey, PrizeType type) {
    using enum PrizeType;
    if (type == GUN) AddToPlayer::AddWeapon(itemKey);
    if (type == ARMOR) AddToPlayer::AddArmor(itemKey);
    if (type == SUIT) UserSuits::Instance().AddSuit(itemKey);
}

void ShardsData::SetAmount(const std::string& itemKey, int amount, PrizeType extraType) {
    const PrizeType type = PrizeManager::GetItemType(itemKey);
    const int id = Prize{type, itemKey}.GetCatalogID();
    if (id < 0) return Log::Error("There are no shards of " + itemKey);

    Info* info = Find(type, id);
    if (!info) info = &_items.emplace_back(uint8_t(type), int16_t(id), 0);
    // The amount is cut to the range of 16 bits: 40000 becomes 32767.
    info->Amount = std::clamp(amount, INT16_MIN, INT16_MAX);
    // ShardCurrency reads its balance from the record, so the amount has to be stored first. Grant
    // does nothing for an extraType other than gun, armor or suit.
    if (ShardCurrency(itemKey).CanGet()) Grant(itemKey, extraType);
    DAL::Legacy::ShardsAPI::SetGroup(_items);
}
void ShardsData::AddAmount(const std::string& itemKey, int amount, PrizeType extraType) {
    // The old amount is read inside the callback: before the loading a missing record would count
    // as 0, and the sum would replace what the player has.
    Copy.WhenLoaded([=] { SetAmount(itemKey, GetAmount(itemKey) + amount, extraType); });
}
