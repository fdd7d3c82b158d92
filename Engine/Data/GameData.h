#pragma once
#include <string>
#include <string_view>
#include <vector>

// The game's tables: schemas such as "PlayerGuns" hold items, items hold fields.
// An item is found by its key alone; where several schemas have it, the first one
// counts. Reads never fail: what is missing or no number is 0 or an empty text.
class GameData {
public:
    // One JSON object: schema, item, field. Answers false and keeps the old tables when the text is none.
    static bool Load(std::string_view json, std::string* mistake = nullptr);

    static const std::vector<std::string>& Items(std::string_view schema);  // in the table's order
    static bool Has(std::string_view item);
    static const std::string& SchemaOf(std::string_view item);

    static const std::string& Text(std::string_view item, std::string_view field);
    static int Whole(std::string_view item, std::string_view field);  // without its fraction
    static float Number(std::string_view item, std::string_view field);
};
