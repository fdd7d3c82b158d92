/*
 * Builds the shop's lists from the rows of ShopPages, each of which names a category, a page and
 * the table that its items come from. ItemsOf makes the items of one row, and both GetItemList and
 * GetPage rest on it: the first joins all pages of a category in table order, the second sorts a
 * single page. PickBest then cuts such a list down to a few.
 */
#include "ItemLoader.h"

#include <algorithm>

#include "Engine/Data/GameData.h"
#include "ItemKind.h"
#include "PrizeManager.h"
#include "ShopNotifier.h"

static const std::vector<std::string>& Rows() { return GameData::Items("ShopPages"); }

static std::vector<ShopItem> ItemsOf(const std::string& row) {
    const std::string &page = GameData::Text(row, "page"), &field = GameData::Text(row, "field");
    std::vector<ShopItem> items;
    for (const std::string& key : GameData::Items(GameData::Text(row, "table"))) {
        // A row without a field takes its whole table; otherwise the item's value in that field
        // must equal the page's name.
        if (!field.empty() && GameData::Text(key, field) != page) continue;
        ShopItem item(PrizeManager::GetItemType(key), key);
        item.ShopCategory = page;
        if (item.IsShown()) items.push_back(std::move(item));
    }
    return items;
}

std::vector<std::string> ItemLoader::Categories() {
    std::vector<std::string> all;
    for (const std::string& row : Rows()) {
        const std::string& category = GameData::Text(row, "category");
        if (!std::ranges::count(all, category)) all.push_back(category);
    }
    return all;
}
std::vector<ItemLoader::Page> ItemLoader::Pages(const std::string& category) {
    std::vector<Page> pages;
    for (const std::string& row : Rows())
        if (GameData::Text(row, "category") == category) pages.push_back({GameData::Text(row, "page"), row});
    return pages;
}

std::vector<ShopItem> ItemLoader::GetItemList(const std::string& category) {
    std::vector<ShopItem> items;
    for (const Page& page : Pages(category)) std::ranges::move(ItemsOf(page.title), std::back_inserter(items));
    return items;
}

std::vector<ShopItem> ItemLoader::GetPage(const std::string& category, const std::string& page) {
    const std::vector<Page> pages = Pages(category);
    const auto asked = std::ranges::find(pages, page, &Page::name);
    if (asked == pages.end()) return {};
    std::vector<ShopItem> items = ItemsOf(asked->title);
    // False sorts before true, so what he owns leads. The stable sort leaves equals in the order
    // of the table.
    const auto order = [](const ShopItem& item) { return std::pair(!item.IsOwned(), item.OpenLevel); };
    std::ranges::stable_sort(items, {}, order);
    return items;
}

// `count` must be at least 1. With 5, a sorted page of one worn, one new, open ones of levels 10
// and 8, closed ones of 12 and 15 and an owned one ends as worn, new, owned, open 10, closed 12.
std::vector<ShopItem> ItemLoader::PickBest(std::vector<ShopItem> page, size_t count) {
    if (page.size() <= count) return page;
    enum Group { Worn, New, Open, Closed, Owned };
    const auto groupOf = [](const ShopItem& item) {
        if (item.IsWorn()) return Worn;
        if (ShopNotifier::IsNew(item)) return New;  // he was told of it, so he must find it
        // What is used up counts as open or closed even if he has some, since he can buy it again.
        return item.IsOwned() && !item.Kind().amount ? Owned : item.IsOpen() ? Open : Closed;
    };
    std::ranges::stable_sort(page, {}, [&](const ShopItem& item) {
        const Group group = groupOf(item);
        return std::pair(group, group == Closed ? item.OpenLevel : -item.OpenLevel);
    });
    const auto pull = [&](Group group, const auto& place) {
        const auto next = std::ranges::find(page, group, groupOf);
        // Rotating moves one item forward and shifts those between by one, so their order stays.
        // An item that already stands at the place or before it isn't moved.
        if (next != page.end() && next > place) std::rotate(place, next, next + 1);
    };
    pull(Owned, std::ranges::find_if(page, [&](const ShopItem& item) { return groupOf(item) >= Open; }));
    const auto last = page.begin() + long(count) - 1;
    // An owned item in the last place is left there, or the closed one would push it out of the
    // cut.
    if (groupOf(*last) != Owned) pull(Closed, last);
    page.resize(count);
    return page;
}
