/*
 * Keeps the shard counts in one list, an entry per item type and number, and sends the whole list
 * to the server after a change. Load fills it through Copy. While Copy forbids writing, AddAmount
 * stores the addition as JSON, and TakeGift turns such text back into a call of AddAmount.
 */
#include "ShardsData.h"

#include <algorithm>

#include "Dal/DAL/Api/ShardsAPI.h"
#include "Engine/Data/GameData.h"
#include "Engine/Log/Log.h"
#include "ItemKind.h"

ServerCopy ShardsData::Copy{DAL::Legacy::ShardsAPI::All.set, &ShardsData::Load, &ShardsData::TakeGift};

Routine ShardsData::Load() {
    const auto reply = Copy.Asked(DAL::Legacy::ShardsAPI::GetAll());
    co_await reply->WaitUntilComplete();
    Copy.Take(reply, _items);
}

// The pointer leads into `_items`, so it holds only until the list grows or is loaded anew.
ShardsData::Info* ShardsData::Find(const ItemKind& kind, int id) {
    const auto isIt = [&](const Info& info) { return info.Type == uint8_t(kind.type) && info.Id == id; };
    const auto found = std::ranges::find_if(_items, isIt);
    return found == _items.end() ? nullptr : &*found;
}

int ShardsData::NeededFor(const std::string& itemKey) { return GameData::Whole(itemKey, "Price"); }
int ShardsData::GetAmount(const std::string& itemKey) {
    const ItemKind& kind = ItemKind::OfItem(itemKey);
    const Info* info = Find(kind, kind.NumberOf(itemKey));
    return info ? info->Amount : 0;
}

void ShardsData::SetAmount(const std::string& itemKey, int amount, PrizeType extraType) {
    // A total that comes while writing is forbidden is dropped; only AddAmount keeps its
    // difference for later.
    if (!Copy.MayWrite()) return;
    const ItemKind &kind = ItemKind::OfItem(itemKey), &given = ItemKind::Of(extraType);
    const int id = kind.NumberOf(itemKey);
    if (id < 0) return Log::Error("There are no shards of " + itemKey);

    Info* info = Find(kind, id);
    if (!info) info = &_items.emplace_back(uint8_t(kind.type), int16_t(id), 0);
    // 40000 becomes 32767, and this held value is what is compared with the price below.
    info->Amount = std::clamp(amount, INT16_MIN, INT16_MAX);
    if (given.comesOfShards && info->Amount >= NeededFor(itemKey)) given.give(itemKey, 1);
    DAL::Legacy::ShardsAPI::SetGroup(_items);
}
void ShardsData::AddAmount(const std::string& itemKey, int amount, PrizeType extraType) {
    if (Copy.MayWrite()) SetAmount(itemKey, GetAmount(itemKey) + amount, extraType);
    else Copy.Keep(Json::Write(Gift{itemKey, amount, extraType}));
}
void ShardsData::TakeGift(const std::string& text) {
    Gift gift;
    if (Json::Read(text, gift)) AddAmount(gift.item, gift.amount, gift.extraType);
}
