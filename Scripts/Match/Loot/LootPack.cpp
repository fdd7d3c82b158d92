/*
 * Draws the loot of a map, packs it as text for the server, and unpacks and checks what another
 * game has drawn. DrawAt goes from the kind of a place to a chance of being filled, then to a
 * table row; an empty optional anywhere on that path leaves the place bare. Items refer to places
 * by index, so writer and reader need the same map and the same order from LootPlace::All.
 */
#include "LootPack.h"

#include <algorithm>
#include <set>

#include "Choice.h"
#include "ConfigurationValues.h"
#include "Engine/Data/Bytes.h"
#include "Engine/Data/GameData.h"
#include "Engine/Data/Json.h"
#include "Engine/Engine.h"
#include "Engine/Models/ModelData.h"
#include "Engine/Text/Text.h"
#include "StartEquipment.h"

std::vector<LootPlace> LootPlace::All() {
    std::vector<LootPlace> places;
    for (const Ref<Model>& map : Scenes::FindAll<Model>())
        if (map->Data() && map->Data()->isMap)
            for (const ModelData::Point& point : map->Data()->points)
                if (point.name == "Loot" || point.name == "equip" || point.name == "Pickup")
                    places.push_back({point.name, point.pose, point.group});
    return places;
}

// --- What lies where

namespace {
    struct Drawn {
        int number;
        TYPEOBJECT type;
    };
}

// A chance of 30 fills the place for the draws 0 to 29.
static bool IsFilled(const char* chance) { return Random::Between(0, 100) < ConfigurationValues::GetConfigInt(chance); }

template <class Fits>
static std::optional<int> AnyOf(const char* table, const char* number, Fits fits) {
    std::vector<int> all;
    for (const std::string& key : GameData::Items(table))
        if (fits(key)) all.push_back(GameData::Whole(key, number));
    // Without this, a table with nothing fitting would be read at index 0. The draw below also
    // relies on Between leaving out its upper end.
    if (all.empty()) return {};
    return all[size_t(Random::Between(0, int(all.size())))];
}
static std::optional<Drawn> Of(TYPEOBJECT type, std::optional<int> number) {
    return number ? std::optional<Drawn>({*number, type}) : std::nullopt;
}

static std::optional<Drawn> SomethingToBreak(int group) {
    constexpr const char* groups = "gr\u043Eups";  // the tables write it with a Cyrillic o
    return Of(TYPEOBJECT::RESOURCE_CONTAINER, AnyOf("BR_Resources", "id", [&](const std::string& key) {
        // Whole entries are compared: "1,12" fits the groups 1 and 12, but not 2.
        return std::ranges::count(Text::Split(GameData::Text(key, groups), ','), std::to_string(group)) > 0;
    }));
}

// 1 to 5; 0 when the chances leave something over and it was drawn.
static int Rank() {
    constexpr int highest = 5;
    int drawn = Random::Between(0, 100);
    for (int rank = 1; rank <= highest; rank++) {
        // The chances are laid end to end. With 50 for rank 1 and 30 for rank 2, a draw of 65
        // leaves 15, then -15, which gives rank 2.
        drawn -= ConfigurationValues::GetConfigIntByPlatform("ChanceToEquipLevelCreate_lvl" + std::to_string(rank));
        if (drawn < 0) return rank;
    }
    return 0;
}
static std::optional<Drawn> Equipment() {
    const int rank = Rank();
    const auto fits = [&](const std::string& key) {
        // Rank 0 is looked up like the others, so it finds the rows whose Rank reads 0. If none
        // fits, the place stays empty.
        return GameData::Whole(key, "Rank") == rank && key != StartEquipment::START_WEAPON;
    };
    // The choice between armor and guns comes before the look at the table, so how many rows each
    // has doesn't shift the odds.
    if (Random::Share() < 0.5f) return Of(TYPEOBJECT::ARMOR, AnyOf("BR_Armor", "ItemID", fits));
    return Of(TYPEOBJECT::GUNS, AnyOf("BR_Guns", "ItemID", fits));
}

static std::optional<Drawn> Supplies() {
    const auto share = [](const std::string& key) { return GameData::Whole(key, "share"); };
    // A row with a share of 20 should come twice as often as one with 10.
    const std::string drawn = GetWeightedRandomItem<std::string>(GameData::Items("BR_Resources"), share);
    return Of(TYPEOBJECT::CONSUMBLES, drawn.empty() ? std::optional<int>() : GameData::Whole(drawn, "id"));
}

static std::optional<Drawn> DrawAt(const LootPlace& place) {
    if (place.kind == "Loot")
        return IsFilled("ChanceToResourceCreateInBattleRoyal") ? SomethingToBreak(place.group) : std::nullopt;
    if (!IsFilled("ChanceToBonusCreateInBattleRoyal")) return {};
    return place.kind == "equip" ? Equipment() : Supplies();
}

LootPack::Items LootPack::Draw(const std::vector<LootPlace>& places, const std::function<int()>& newId) {
    Items items;
    // The index is stored because bare places are skipped: the third item may well lie at place 7.
    // An id is taken just for what was really drawn.
    for (size_t i = 0; i < places.size(); i++)
        if (const std::optional<Drawn> drawn = DrawAt(places[i]))
            items.push_back({int16_t(i), int16_t(drawn->number), newId(), int16_t(drawn->type)});
    return items;
}

bool LootPack::Fits(const Items& items, const std::vector<LootPlace>& places) {
    constexpr size_t least = 3;  // the share of what this game would draw
    // A draw of its own serves as the measure, with 0 for ids so that no real ones are used up. It
    // is random, so the limit varies a little from call to call.
    const Items own = Draw(places, [] { return 0; });
    // If this game drew 30, then 10 items pass and 9 don't, as 27 is less than 30. No upper limit
    // is needed, since no place may be used twice.
    if (items.size() * least < own.size()) return false;
    std::set<int> taken, numbers;
    return std::ranges::all_of(items, [&](const ItemData& item) {
        const auto type = TYPEOBJECT(item.Type);
        // A negative index becomes a huge number here and fails the comparison with the size.
        const size_t place = size_t(item.IndexOfPlace);
        // The range is tested first, as places is read at this index below. The two sets refuse a
        // place or an id that comes a second time.
        if (place >= places.size() || !taken.insert(item.IndexOfPlace).second || !numbers.insert(item.Id).second)
            return false;
        const std::string& kind = places[place].kind;
        if (kind == "Loot") return type == TYPEOBJECT::RESOURCE_CONTAINER;
        if (kind == "equip") return type == TYPEOBJECT::ARMOR || type == TYPEOBJECT::GUNS;
        return type == TYPEOBJECT::CONSUMBLES;
    });
}

// --- On its way

std::string LootPack::Write(const Items& items) { return Bytes::ToBase64(Bytes::Compress(Json::Write(items))); }

std::optional<LootPack::Items> LootPack::Read(const std::string& text) {
    const std::optional<std::string> compressed = Bytes::FromBase64(text);
    // Either step may fail on damaged text; both failures end in the same empty result as bad
    // JSON.
    const std::optional<std::string> json = compressed ? Bytes::Expand(*compressed) : std::nullopt;
    Items items;
    if (!json || !Json::Read(*json, items)) return {};
    return items;
}
