#include "ShopNotifier.h"

#include <algorithm>

#include "Engine/Data/StoredSettings.h"
#include "ItemKind.h"
#include "ItemLoader.h"
#include "PrizeType.h"
#include "ServerCopy.h"

static constexpr int isDue = 1, isSeen = 2;
static constexpr size_t most = 5;

static std::string KeyOf(const ShopItem& item) { return item.ItemId + "_notify_status"; }
static int StatusOf(const ShopItem& item) { return StoredSettings::Account().Get(KeyOf(item), 0); }

// What is used up can always be bought.
static bool MayBuyNow(const ShopItem& item) {
    return item.IsOpen() && !item.Kind().amount && !item.IsOwned() &&
        item.price.Currency->GetUserBalance() >= item.price.Value;
}

void ShopNotifier::CheckItemsForNotifications() {
    if (ServerCopy::IsAnyMissing()) return;  // he may have it already
    std::vector<ShopItem> found;
    for (const std::string& category : ItemLoader::Categories())
        std::ranges::copy_if(ItemLoader::GetItemList(category), std::back_inserter(found),
            [](const ShopItem& item) { return StatusOf(item) != isSeen && MayBuyNow(item); });
    std::ranges::stable_sort(
        found, std::greater(), [](const ShopItem& item) { return std::pair(item.OpenLevel, item.price.Value); });
    std::map<std::string, std::optional<StoredSettings::Value>> marks;
    size_t marked = 0;
    for (const ShopItem& item : found) {
        const bool isBest = item.Type == PrizeType::BR_PRINT_PACK || marked++ < most;  // the bank tells of packs
        if (isBest != (StatusOf(item) == isDue))
            marks[KeyOf(item)] = isBest ? std::optional<StoredSettings::Value>(isDue) : std::nullopt;
    }
    if (!marks.empty()) StoredSettings::Account().Change(marks);
}

bool ShopNotifier::IsNew(const ShopItem& item) { return StatusOf(item) == isDue && item.IsOpen() && !item.IsOwned(); }
bool ShopNotifier::IsAnyNew(const std::string& category) {
    return std::ranges::any_of(
        ItemLoader::GetItemList(category), [](const ShopItem& item) { return IsNew(item) && MayBuyNow(item); });
}
bool ShopNotifier::IsAnyNew() {
    return std::ranges::any_of(
        ItemLoader::Categories(), [](const std::string& category) { return IsAnyNew(category); });
}

void ShopNotifier::Watch(const std::vector<ShopItem>& seen) {
    std::map<std::string, std::optional<StoredSettings::Value>> marks;
    for (const ShopItem& item : seen)
        if (const int status = StatusOf(item); status == isDue || (status != isSeen && MayBuyNow(item)))
            marks[KeyOf(item)] = isSeen;
    if (!marks.empty()) StoredSettings::Account().Change(marks);
}
void ShopNotifier::WatchBlueprints() { Watch(ItemLoader::GetPage("BattleRoyal", "Blueprints")); }
