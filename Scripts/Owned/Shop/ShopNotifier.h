#pragma once
#include "ShopItem.h"

// Marks what the player can buy now and could not before, until he has seen it. What was marked once is never marked again.
class ShopNotifier {
public:
    // Looks for it. Where there is a lot at once only the best of it is news.
    static void CheckItemsForNotifications();

    static bool IsNew(const ShopItem& item);
    // That he can still pay.
    static bool IsAnyNew(const std::string& category);
    static bool IsAnyNew();  // in the whole shop

    static void Watch(const std::vector<ShopItem>& seen);
    static void WatchBlueprints();  // for the bank, which sells them
};
