/*
 * Decides which items are marked as new and remembers those already laid before the player. The
 * questions about a page, a category or the whole shop all come down to IsNew for single items,
 * and stop at the first hit.
 */
#include "ShopNotifier.h"

#include <algorithm>

#include "Engine/Data/StoredSettings.h"
#include "ItemKind.h"
#include "ItemLoader.h"

static std::string KeyOf(const ShopItem& item) { return item.ItemId + "_notify_status"; }
static constexpr int isSeen = 2;

// What is used up can always be bought.
bool ShopNotifier::IsNew(const ShopItem& item) {
    // A balance equal to the price is enough.
    return item.IsOpen() && !item.Kind().amount && !item.IsOwned() && item.price.Currency->GetUserBalance() >= item.price.Value &&
           StoredSettings::Plain().Get(KeyOf(item), 0) != isSeen;
}
bool ShopNotifier::IsAnyNew(const std::string& category, const std::string& page) {
    return std::ranges::any_of(ItemLoader::GetItemList(category), [&](const ShopItem& item) { return (page.empty() || item.ShopCategory == page) && IsNew(item); });
}
bool ShopNotifier::IsAnyNew() {
    return std::ranges::any_of(ItemLoader::Categories(), [](const std::string& category) { return IsAnyNew(category); });
}

void ShopNotifier::Watch(const std::vector<ShopItem>& seen) {
    std::map<std::string, std::optional<StoredSettings::Value>> marks;
    // Items that aren't new now are left out, so one that is still locked or too dear can be
    // marked later.
    for (const ShopItem& item : seen)
        if (IsNew(item)) marks[KeyOf(item)] = isSeen;
    if (!marks.empty()) StoredSettings::Plain().Change(marks);
}
