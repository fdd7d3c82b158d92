#pragma once
#include "Dal/Marrow/Legacy/Inventory.h"
#include "PrizeType.h"
#include "ServerCopy.h"

struct ItemKind;

// Pieces of items. Who has enough of an item's shards can get it.
class ShardsData {
public:
    static Routine Load();
    static int NeededFor(const std::string& itemKey);
    static int GetAmount(const std::string& itemKey);
    // Held between what 16 bits can say. When that is enough for
    // the item, it is handed over if `extraType` says what it is.
    static void SetAmount(const std::string& itemKey, int amount, PrizeType extraType = PrizeType::NONE);
    static void AddAmount(const std::string& itemKey, int amount, PrizeType extraType = PrizeType::NONE);
    static ServerCopy Copy;

private:
    using Info = Marrow::Legacy::Shards::ShardInfo;
    struct Gift {  // that waits until the shards are loaded
        std::string item;
        int amount = 0;
        PrizeType extraType = PrizeType::NONE;

        DESCRIBE(Gift, (), (item, amount, extraType))
    };
    static void TakeGift(const std::string& text);
    static Info* Find(const ItemKind& kind, int id);
    static inline std::vector<Info> _items;
    BEGINS_ANEW(_items)
};
