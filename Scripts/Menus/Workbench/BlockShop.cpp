/*
 * Holds the rules for selling blocks: what stands on the shelf, what a set costs, who may buy, and
 * what is handed over. Sets aren't stored but found by filtering a category, and ownership is
 * asked of UserCraftItems each time, so prices follow every purchase. Both ways to buy check the
 * level and then leave the payment to ShopPurchaseManager.
 */
#include "BlockShop.h"

#include <algorithm>

#include "ConfigurationValues.h"
#include "PrizeType.h"
#include "ShopPurchaseManager.h"
#include "UserCraftItems.h"
#include "UserData.h"

static bool IsOwned(const BlocksParamsItem* block) { return UserCraftItems::GetCount(block->id) > 0; }

BlockShop::Blocks BlockShop::OnShelf(int category) {
    Blocks blocks;
    for (const BlocksParamsItem& block : BlocksParamsData::Items())
        if (block.category == category) blocks.push_back(&block);
    // Category 0 goes by set and then by slot. Others put owned blocks first, as false sorts
    // before true, then higher sets, then fewer hit points. Equal ones keep the order of the data.
    std::ranges::stable_sort(blocks, {}, [category](const BlocksParamsItem* block) {
        if (category == 0) return std::tuple(0, int(block->set), block->slot);
        return std::tuple(int(!UserCraftItems::Has(block->key)), -int(block->set), block->hp);
    });
    return blocks;
}
BlockShop::Blocks BlockShop::Missing(const Blocks& blocks) {
    Blocks missing = blocks;
    std::erase_if(missing, &IsOwned);
    return missing;
}
BlockShop::Blocks BlockShop::SetOf(const BlocksParamsItem& block) {
    Blocks set = OnShelf(block.category);
    std::erase_if(set, [&](const BlocksParamsItem* one) { return one->set != block.set; });
    return set;
}

// With 2 blocks of the set owned it is 25 - 5 * 2 = 15 percent; from 5 owned on it stays at 0.
int BlockShop::PercentOff(const Blocks& set) {
    constexpr int lessForEach = 5;
    return std::max(0, START_SALE_PERCENT - lessForEach * int(std::ranges::count_if(set, &IsOwned)));
}
Price BlockShop::PriceOf(const Blocks& set) {
    int sum = 0;
    for (const BlocksParamsItem* const block : Missing(set)) sum += block->price.Value;
    // At 15 percent off, missing blocks worth 300 together go to GetPrice with the factor 0.85.
    return Price::GetPrice(sum, Currency::Modules, float(100 - PercentOff(set)) / 100);
}

int BlockShop::ClosedUntil(const BlocksParamsItem& block) {
    const bool isOfLastSet = block.set == BuildElementSet::CITY && block.IsInfiniteCount();
    // Blocks outside the last set get level 0 here and so count as open. With a limit of 10, a
    // player of level 7 gets 10 back, and one of level 10 gets 0.
    const int level = isOfLastSet ? ConfigurationValues::GetConfigInt("BuildInGameLastSetLevel_") : 0;
    return UserData::Level < level ? level : 0;
}
bool BlockShop::Buy(const BlocksParamsItem& block, int count) {
    // A block of infinite count is sold once, as a second one would add nothing.
    if (ClosedUntil(block) || (block.IsInfiniteCount() && IsOwned(&block))) return false;
    Price price = block.price;
    price.Value *= count;
    const Prize goods{PrizeType::BUILD_ELEMENT, block.key, "", count};
    return ShopPurchaseManager::Buy(price, CurrencyLogCategory::BUY_GOODS, goods);
}
// Also one more of those that he has.
bool BlockShop::Buy(const Blocks& set) {
    // The order matters: a set with something missing has a first block, so set[0] may be read
    // after that test.
    if (Missing(set).empty() || ClosedUntil(*set[0])) return false;
    return ShopPurchaseManager::Buy(PriceOf(set), CurrencyLogCategory::BUY_GOODS, set[0]->key, [&] {
        for (const BlocksParamsItem* const block : set) UserCraftItems::ChangeAmount(block->key, 1);
        return true;
    });
}
