#pragma once
#include <functional>
#include <optional>

#include "Engine/Maths/Pose.h"
#include "Loot.h"

// A place of the map where loot may lie. Its number is its place in the map's list: the same in all games.
struct LootPlace {
    std::string kind;  // "Loot": something to break; "equip": weapons and armor; "Pickup": supplies
    Pose pose;
    int group = 0;  // of what can be broken there

    static std::vector<LootPlace> All();
};

// Which loot lies at which place, as one game draws it and all others read it.
class LootPack {
public:
    struct ItemData {
        int16_t IndexOfPlace = 0, ObjId = 0;
        int32_t Id = 0;  // that it has among the things of the battle
        int16_t Type = 0;

        static std::string NameInJson(const std::string& field) {
            return field == "IndexOfPlace" ? "a" : field == "ObjId" ? "b" : field == "Id" ? "c" : "d";
        }
        DESCRIBE(ItemData, (), (IndexOfPlace, ObjId, Id, Type))
    };
    using Items = std::vector<ItemData>;

    static Items Draw(const std::vector<LootPlace>& places, const std::function<int()>& newId);
    static std::string Write(const Items& items);
    // Another game may have made it up: each place holds at most one
    // thing, of those that belong there, and about as many do as always.
    static bool Fits(const Items& items, const std::vector<LootPlace>& places);
    static std::optional<Items> Read(const std::string& text);  // none when it is damaged
};
