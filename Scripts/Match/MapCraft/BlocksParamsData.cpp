/*
 * Reads the rows of the block table into a list at the first call and finds blocks in it by number
 * or by key. Both searches go through Items(), so none depends on an earlier load, and the
 * pointers they give lead into that shared list.
 */
#include "BlocksParamsData.h"

#include <algorithm>

#include "Dal/Marrow/Legacy/MapCraft.h"
#include "Engine/Data/GameData.h"
#include "Engine/Log/Log.h"

using Marrow::Legacy::MapCraft::ProductPosition;

static BlocksParamsItem Read(const std::string& key) {
    BlocksParamsItem item{.key = key};
    item.id = ProductPosition::NumberOf(key);
    item.hp = GameData::Whole(key, "HP");
    item.category = GameData::Whole(key, "Category");
    item.slot = GameData::Whole(key, "Slot");
    item.price = Price::GetPrice(key);
    item.set = BuildElementSet(ReadMember(GameData::Text(key, "Set"), MembersOf(BuildElementSet())));
    return item;
}

const std::vector<BlocksParamsItem>& BlocksParamsData::Items() {
    // Empty means not read yet: if no row could be used, the next call reads the table again.
    if (_items.empty())
        for (const std::string& key : GameData::Items("BuildElements")) try {
                _items.push_back(Read(key));
            } catch (const BadValue& mistake) {
                // A bad value costs its own row alone; the rows after it are still read.
                Log::Error("The block " + key + " can't be used: " + mistake.what());
            }
    return _items;
}
const BlocksParamsItem* BlocksParamsData::GetItem(int id) {
    const auto found = std::ranges::find(Items(), id, &BlocksParamsItem::id);
    return found == Items().end() ? nullptr : &*found;
}
const BlocksParamsItem* BlocksParamsData::GetItem(const std::string& key) {
    const auto found = std::ranges::find(Items(), key, &BlocksParamsItem::key);
    return found == Items().end() ? nullptr : &*found;
}
