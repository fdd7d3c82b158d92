#pragma once
#include "ShopItem.h"

// Marks what the player could buy right now and has not looked at yet. What he has seen once is never marked again.
class ShopNotifier {
public:
    static bool IsNew(const ShopItem& item);
    static bool IsAnyNew(const std::string& category, const std::string& page = "");
    static bool IsAnyNew();  // in the whole shop
    static void Watch(const std::vector<ShopItem>& seen);
};
