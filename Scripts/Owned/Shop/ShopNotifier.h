#pragma once
#include "ShopItem.h"

// Marks what the player can buy now and could not before, until
// he has seen it. What was marked once is never marked again.
class ShopNotifier {
public:
    // Looks for it. Where there is a lot at once the best of it is told first, and the rest when he has seen that.
    static void CheckItemsForNotifications();

    static bool IsNew(const ShopItem& item);
    // That the player can still pay.
    static bool IsAnyNew(const std::string& category);
    static bool IsAnyNew();  // in the whole shop

    static void Watch(const std::vector<ShopItem>& seen);  // also what he wasn't told of yet
    static void WatchBlueprints();                         // for the bank, which sells them
};
