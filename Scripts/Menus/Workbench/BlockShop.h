#pragma once
#include "BlocksParamsData.h"

// Sells blocks: those of battles once, singly or all of a set for less together; those for maps any number of times.
class BlockShop {
public:
    using Blocks = std::vector<const BlocksParamsItem*>;

    // Of a category, in the order in which they are shown.
    static Blocks OnShelf(int category);
    static Blocks Missing(const Blocks& blocks);
    static Blocks SetOf(const BlocksParamsItem& block);

    static constexpr int START_SALE_PERCENT = 25;
    static int PercentOff(const Blocks& set);  // less with each one that he has already
    static Price PriceOf(const Blocks& set);   // of those that are missing

    // Until the player has this level the block isn't sold; 0: it is.
    static int ClosedUntil(const BlocksParamsItem& block);
    static bool Buy(const BlocksParamsItem& block, int count);
    static bool Buy(const Blocks& set);
};
