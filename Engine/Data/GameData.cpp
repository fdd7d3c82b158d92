/*
 * Holds the game's items in memory, each with a schema and named fields, and answers lookups by
 * item and field name. Load builds a fresh set of tables from JSON and swaps it in only when the
 * whole text has been accepted. Lookups give empty or zero values for unknown names and hand out
 * references into the tables, which must not be kept across a Load.
 */
#include "GameData.h"

#include <functional>
#include <unordered_map>

#include "Engine/Describe/Type.h"
#include "Engine/Log/Log.h"
#include "Engine/Maths/Numbers.h"
#include "Engine/Time/RunState.h"
#include "Json.h"

namespace {
    // With is_transparent here and in std::equal_to<>, a string_view can be looked up without
    // building a string first.
    struct Hash : std::hash<std::string_view> {
        using is_transparent = void;
    };
    template <class T>
    using Table = std::unordered_map<std::string, T, Hash, std::equal_to<>>;

    // Both forms are worked out while loading, so lookups never parse.
    struct Field {
        std::string text;
        double number = 0;
    };
    struct Item {
        std::string schema;
        Table<Field> fields;
    };
    struct Tables {
        // A list, not a map, so that the schemas and their items keep the order in which Names
        // gives them.
        std::vector<std::pair<std::string, std::vector<std::string>>> schemas;
        Table<Item> items;
    };
    Tables tables;
    BEGINS_ANEW(tables)

    Field ReadOne(const Json& value) {
        Field field{value.Text(), 0};
        // A flag reads as "1" or "0" in text and as 1 or 0 in numbers.
        if (bool flag; value.ToFlag(flag)) return {flag ? "1" : "0", double(flag)};
        if (value.ToNumber(field.number)) {
            // Whole numbers lose their decimal part in text: "5.0" becomes "5", while "2.5" stays.
            if (field.text.ends_with(".0")) field.text.resize(field.text.size() - 2);
            return field;
        }
        try {
            // Text that holds a number counts as one, too: "12" also gives 12. Anything else gives
            // 0 and keeps its text.
            ReadText(field.text, field.number);
        } catch (const BadValue&) {
            field.number = 0;
        }
        return field;
    }

    const Field& Find(std::string_view item, std::string_view field) {
        // Static because a reference to it is returned.
        static const Field none;
        const auto found = tables.items.find(item);
        if (found == tables.items.end()) return none;
        const auto value = found->second.fields.find(field);
        return value == found->second.fields.end() ? none : value->second;
    }
}

bool GameData::Load(std::string_view text, std::string* mistake) {
    Json all;
    if (!Json::Parse(text, all, mistake)) return false;
    if (!all.IsObject()) {
        if (mistake) *mistake = "game data is one object of schemas";
        return false;
    }
    // Filled apart from the live tables, so a text refused above leaves the earlier data as it
    // was.
    Tables read;
    for (const std::string& schema : all.Names()) {
        auto& keys = read.schemas.emplace_back(schema, std::vector<std::string>()).second;
        const Json items = all[schema];
        for (const std::string& key : items.Names()) {
            // Added before the check for duplicates: an item in two schemas is listed by Items
            // under both, while SchemaOf and the fields come from the first.
            keys.push_back(key);
            if (read.items.contains(key)) {
                Log::Warning("The item " + key + " stands in " + read.items[key].schema + " and in " + schema +
                    "; the first one counts.");
                continue;
            }
            Item& item = read.items[key];
            item.schema = schema;
            const Json fields = items[key];
            for (const std::string& field : fields.Names()) item.fields[field] = ReadOne(fields[field]);
        }
    }
    tables = std::move(read);
    return true;
}

const std::vector<std::string>& GameData::Items(std::string_view schema) {
    static const std::vector<std::string> none;
    for (const auto& [name, items] : tables.schemas)
        if (name == schema) return items;
    return none;
}

bool GameData::Has(std::string_view item) { return tables.items.contains(item); }
const std::string& GameData::SchemaOf(std::string_view item) {
    static const std::string none;
    const auto found = tables.items.find(item);
    return found == tables.items.end() ? none : found->second.schema;
}

const std::string& GameData::Text(std::string_view item, std::string_view field) { return Find(item, field).text; }
// An unknown item or field reads as 0, just like one whose value is 0; Has tells whether the item
// exists.
int GameData::Whole(std::string_view item, std::string_view field) { return ToWhole(Find(item, field).number); }
float GameData::Number(std::string_view item, std::string_view field) { return float(Find(item, field).number); }
