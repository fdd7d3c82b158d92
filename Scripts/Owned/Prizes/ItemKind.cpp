/*
 * Finds the row that describes a prize type or an item, and fills the patterns in such rows. Both
 * lookups fall back to one empty row, so callers needn't check for a missing kind, only for
 * functions that it doesn't set. For reading and writing data, the names of PrizeType are extended
 * by those that rows bring along.
 */
#include "ItemKind.h"

#include <algorithm>

#include "Engine/Data/GameData.h"
#include "Engine/Text/Text.h"

// The title is emptied because its default is a pattern, which would make a name out of any item.
static const ItemKind none{.title = ""};

const ItemKind& ItemKind::Of(PrizeType type) {
    const auto found = std::ranges::find(All(), type, &ItemKind::type);
    return found == All().end() ? none : *found;
}
const ItemKind& ItemKind::OfItem(Key item) {
    const std::string& schema = GameData::SchemaOf(item);
    // The first matching row wins. A table without a slot takes all its items.
    for (const ItemKind& kind : All())
        for (const auto& [table, slot] : kind.tables)
            if (schema == table && (!*slot || GameData::Text(item, "Slot") == slot)) return kind;
    return none;
}

std::string ItemKind::Fill(const char* pattern, Key item) {
    // For "BR_Helmet", "{1}Title" becomes "HelmetTitle". After that one more field is looked up in
    // the item's data; a pattern without one is returned as it is.
    std::string text = Text::Replace(Text::Replace(pattern, "{0}", item), "{1}", Text::Replace(item, "BR_", ""));
    const size_t first = text.find('{'), last = text.find('}', std::min(first, text.size()));
    if (last == text.npos) return text;
    const std::string field = text.substr(first + 1, last - first - 1);
    return text.replace(first, last + 1 - first, GameData::Text(item, field));
}

namespace Named {
    DESCRIBE_ENUM(PrizeType,
        (GUN, OFFER_GUN, ARMOR, GOLD, GEM, KEY, SKIN, EMOTION, BUILD_ELEMENT, SHARD, GRENADE, HEALTH, VIP_POINT,
            CONSUMABLE, UPGRADE, BR_PRINT_PACK, SUIT, NONE, OFFER_ARMOR, BUILD_MODULE, FLY_PARASHUTE, FLY_TRAIL,
            BR_GUN_SET, ROYALE_TAG, BR_PRINT, VIP_TIME, UPGRADE_POINTS, BR_PRINT_ORANGE, BR_PRINT_GREEN, BR_PRINT_BLUE,
            BR_PRINT_RED, BR_PRINT_PURPLE, CUSTOM_SKIN))
}
const EnumMembers& MembersOf(PrizeType) {
    static const EnumMembers all = [] {
        EnumMembers members = Named::MembersOf({});
        for (const ItemKind& kind : ItemKind::All())
            if (*kind.name) members.push_back({kind.name, int64_t(kind.type)});
        return members;
    }();
    return all;
}
