/*
 * Turns the numbers that games exchange into table keys, and keys into the models to show. A
 * number means something only together with its type, which picks the tables to search.
 */
#include "Loot.h"

#include "Engine/Data/GameData.h"
#include "Engine/Text/Text.h"

static std::string Find(std::initializer_list<const char*> tables, const char* field, int number) {
    // The first match wins, in the order given: a gun is sought in BR_Guns before Things.
    for (const char* table : tables)
        for (const std::string& key : GameData::Items(table))
            if (GameData::Whole(key, field) == number) return key;
    return "";
}

std::string Loot::KeyOf(int number, TYPEOBJECT type) {
    switch (type) {
        case TYPEOBJECT::BUILD: {
            // Number 7 becomes BuildInGameElement_7, if the tables have it.
            const std::string key = "BuildInGameElement_" + std::to_string(number);
            return GameData::Has(key) ? key : "";
        }
        case TYPEOBJECT::ARMOR:
            return Find({"BR_Armor"}, "ItemID", number);
        case TYPEOBJECT::GUNS:
            return Find({"BR_Guns", "Things"}, "ItemID", number);
        case TYPEOBJECT::RESOURCE_CONTAINER:
        case TYPEOBJECT::CONSUMBLES:
        case TYPEOBJECT::RESOURCE_PICKUPS:
            return Find({"BR_Resources"}, "id", number);
    }
    return "";
}

// What is sold or crafted has a model of its own, in its paint. A block looks as in the map builder.
std::string Loot::ModelOf(const std::string& key, TYPEOBJECT type) {
    // BuildInGameElement_7 takes its model from the row BuildElement_7.
    if (type == TYPEOBJECT::BUILD) return GameData::Text(Text::Replace(key, "InGame", ""), "model");
    return type == TYPEOBJECT::GUNS || type == TYPEOBJECT::ARMOR ? key : GameData::Text(key, "model");
}
