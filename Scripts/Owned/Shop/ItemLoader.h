#pragma once
#include "ShopItem.h"

// What the shop sells, as the game's tables say. Each category has pages, the rows of ShopPages.csv; what belongs to a
// feast is only for sale while the configuration says so.
class ItemLoader {
public:
    struct Page {
        std::string name, title;  // the title is the key of its text, and of its row
    };

    static std::vector<std::string> Categories();
    static std::vector<Page> Pages(const std::string& category);
    static std::vector<ShopItem> GetItemList(const std::string& category);
    // What the player has comes first, then what he can buy, each by the level that opens it.
    static std::vector<ShopItem> GetPage(const std::string& category, const std::string& page);
    // The few of a page that matter most to him now: what he wears, what is new, something else that he has, or it
    // would seem to be gone, the best that he can buy, and the next one that a level will open.
    static std::vector<ShopItem> PickBest(std::vector<ShopItem> page, size_t count);
};
