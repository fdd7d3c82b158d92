#include "GameVersion.h"

#include <regex>

#include "Engine/Text/Text.h"

using DAL::GameVersion;

GameVersion GameVersion::Read(const std::string& text) {
    static const std::regex form(R"(\s*([0-9A-F]{6})(?:\s+(\d{4}-\d\d-\d\dT\d\d:\d\d))?\s*)");
    constexpr size_t longest = 100;  // the search takes memory for each letter, until there is none left
    std::smatch found;
    if (text.size() > longest || !std::regex_match(text, found, form)) return {};
    return {found[1], found[2]};
}
std::string GameVersion::Print() const { return Date.empty() ? Number : Number + " " + Date; }
std::string GameVersion::Title() const { return Date.empty() ? Number : Number + ", " + Text::Replace(Date, "T", " "); }

// Those without a number are of a time before there was one.
bool GameVersion::IsOlderThan(const GameVersion& other) const {
    if (Number.empty()) return !other.Number.empty();
    return !Date.empty() && Date < other.Date;
}
