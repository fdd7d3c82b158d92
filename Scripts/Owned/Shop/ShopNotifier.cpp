/*
 * Stores a mark for each item in the account's settings: none, due or seen.
 * CheckItemsForNotifications gathers what can be bought now and marks the best as due, IsNew and
 * IsAnyNew read the marks, and Watch turns them into seen. A seen item is left out of later
 * checks, which is why it doesn't come up again.
 */
#include "ShopNotifier.h"

#include <algorithm>

#include "Engine/Data/StoredSettings.h"
#include "ItemKind.h"
#include "ItemLoader.h"
#include "PrizeType.h"
#include "ServerCopy.h"

static constexpr int isDue = 1, isSeen = 2;
static constexpr size_t most = 5;

// This key is what lies in the settings; with another suffix all that was seen would count as
// unseen.
static std::string KeyOf(const ShopItem& item) { return item.ItemId + "_notify_status"; }
static int StatusOf(const ShopItem& item) { return StoredSettings::Account().Get(KeyOf(item), 0); }

// What is used up can always be bought.
static bool MayBuyNow(const ShopItem& item) {
    return item.IsOpen() && !item.Kind().amount && !item.IsOwned() &&
        item.price.Currency->GetUserBalance() >= item.price.Value;
}

void ShopNotifier::CheckItemsForNotifications() {
    if (ServerCopy::IsAnyMissing()) return;  // he may have it already
    const auto isToTell = [](const ShopItem& item) { return StatusOf(item) != isSeen && MayBuyNow(item); };
    const auto worth = [](const ShopItem& item) { return std::pair(item.OpenLevel, item.price.Value); };
    std::vector<ShopItem> found;
    for (const std::string& category : ItemLoader::Categories())
        std::ranges::copy_if(ItemLoader::GetItemList(category), std::back_inserter(found), isToTell);
    // The highest level comes first and, within a level, the highest price.
    std::ranges::stable_sort(found, std::greater(), worth);
    std::map<std::string, std::optional<StoredSettings::Value>> marks;
    size_t marked = 0;
    for (const ShopItem& item : found) {
        // A pack is always marked and, as the test stops there, uses up none of the five places.
        // Of six other items the last one goes without.
        const bool isBest = item.Type == PrizeType::BR_PRINT_PACK || marked++ < most;  // the bank tells of packs
        // Skips what already stands as it should. Otherwise a newcomer becomes due, or one that
        // fell out of the best loses its mark.
        if (isBest == (StatusOf(item) == isDue)) continue;
        marks[KeyOf(item)] = isBest ? std::optional<StoredSettings::Value>(isDue) : std::nullopt;
    }
    if (!marks.empty()) StoredSettings::Account().Change(marks);
}

// Money isn't asked for here, so an item stays new after he has spent it; IsAnyNew asks for that
// as well.
bool ShopNotifier::IsNew(const ShopItem& item) { return StatusOf(item) == isDue && item.IsOpen() && !item.IsOwned(); }
bool ShopNotifier::IsAnyNew(const std::string& category) {
    const auto isNewForSale = [](const ShopItem& item) { return IsNew(item) && MayBuyNow(item); };
    return std::ranges::any_of(ItemLoader::GetItemList(category), isNewForSale);
}
bool ShopNotifier::IsAnyNew() {
    const auto hasNew = [](const std::string& category) { return IsAnyNew(category); };
    return std::ranges::any_of(ItemLoader::Categories(), hasNew);
}

void ShopNotifier::Watch(const std::vector<ShopItem>& seen) {
    std::map<std::string, std::optional<StoredSettings::Value>> marks;
    for (const ShopItem& item : seen) {
        const int status = StatusOf(item);
        // What he saw but can't buy yet stays unmarked, so that it can still be announced once he
        // can.
        if (status == isDue || (status != isSeen && MayBuyNow(item))) marks[KeyOf(item)] = isSeen;
    }
    if (!marks.empty()) StoredSettings::Account().Change(marks);
}
void ShopNotifier::WatchBlueprints() { Watch(ItemLoader::GetPage("BattleRoyal", "Blueprints")); }
