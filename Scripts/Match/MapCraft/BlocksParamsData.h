#pragma once
#include <string>
#include <vector>

#include "Engine/Describe/Describe.h"
#include "Engine/Time/RunState.h"
#include "Price.h"

enum class BuildElementSet : uint8_t { WOOD, STONE, CITY };
DESCRIBE_ENUM(BuildElementSet, (WOOD, STONE, CITY))

// What a block is by its row in the tables.
struct BlocksParamsItem {
    std::string key;  // "BuildElement_17"
    int id = 0;
    int hp = 0;        // in the map builder; what is built in a battle has its own
    int category = 0;  // of the shop; 0: it is built in battles and never used up
    int slot = 0;      // of the battle's five, from 0
    Price price;
    BuildElementSet set = BuildElementSet::WOOD;

    bool IsInfiniteCount() const { return category == 0; }
    std::string Icon() const { return PictureOf(key); }
    static std::string PictureOf(const std::string& key) { return "buildelicons/" + key; }  // also of points
};

// All blocks there are, in the order of their table.
class BlocksParamsData {
public:
    static const std::vector<BlocksParamsItem>& Items();
    // None when there is none.
    static const BlocksParamsItem* GetItem(int id);
    static const BlocksParamsItem* GetItem(const std::string& key);

private:
    static inline std::vector<BlocksParamsItem> _items;
    BEGINS_ANEW(_items)
};
