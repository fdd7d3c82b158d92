/*
 * Holds the game's texts in one table, with a row for each key and a place in the row for each
 * language. It is filled at the first question after the start or after Forget: the CSV files go
 * first and the given source last, so that its texts win. Lookups use the column of the current
 * language; changing the language moves the column and then tells the handlers.
 */
#include "Localization.h"

#include <algorithm>
#include <unordered_map>
#include <unordered_set>

#include "Csv.h"
#include "Engine/Content/Resources.h"
#include "Engine/Log/Log.h"
#include "Engine/Text/Text.h"
#include "Engine/Time/RunState.h"

namespace {
    using Row = std::vector<std::string>;

    struct {
        bool read = false;
        std::vector<std::string> languages;
        std::unordered_map<std::string, Row> texts;
        std::string language = "English";
        size_t column = 0;
        std::function<std::string()> source;
        // Keys already warned about, so that a text asked for again and again is logged once.
        std::unordered_set<std::string> missed;
    } table;
    BEGINS_ANEW(table)

    void Add(std::string_view bytes) {
        const std::vector<Row> rows = ReadCsv(bytes);
        if (rows.empty()) return;
        std::vector<std::pair<size_t, size_t>> columns;  // in the file, in the table
        for (size_t i = 1; i < rows[0].size(); i++) {
            if (rows[0][i] == "note") continue;  // for people
            // If the table has English and German, a file headed "key,note,German,French" gives
            // the pairs (2, 1) and (3, 2), and French becomes the third language.
            const size_t place = size_t(std::ranges::find(table.languages, rows[0][i]) - table.languages.begin());
            if (place == table.languages.size()) table.languages.push_back(rows[0][i]);
            columns.emplace_back(i, place);
        }
        for (size_t i = 1; i < rows.size(); i++) {
            if (rows[i][0].empty() || rows[i][0] == "#") continue;
            Row& texts = table.texts[rows[i][0]];
            // Rows that this file doesn't mention keep their old length, even if it brought a new
            // language; Text checks for that.
            texts.resize(table.languages.size());
            for (const auto& [from, to] : columns) {
                // An empty or absent cell leaves the text of an earlier file in place.
                if (from >= rows[i].size() || rows[i][from].empty()) continue;
                texts[to] = Text::Replace(rows[i][from], "\\n", "\n");  // each text has one line in the file
            }
        }
    }

    // A table without the player's language is read in its first one.
    void FindColumn() {
        const size_t place = size_t(std::ranges::find(table.languages, table.language) - table.languages.begin());
        table.column = place < table.languages.size() ? place : 0;
    }

    void Read() {
        if (std::exchange(table.read, true)) return;
        table.languages.clear();
        table.texts.clear();
        for (const std::string& path : Resources::All("Texts", ".csv"))
            Add(Resources::ReadFile(Resources::Find(path, ".csv")));
        if (table.source) Add(table.source());
        FindColumn();
    }
}

bool Localization::Has(const std::string& key) {
    Read();
    return table.texts.contains(key);
}

std::string Localization::Text(const std::string& key) {
    Read();
    const auto found = table.texts.find(key);
    if (found != table.texts.end() && table.column < found->second.size()) return found->second[table.column];
    if (!key.empty() && table.missed.insert(key).second) Log::Warning("There is no text \"" + key + "\".");
    return key;
}

const std::vector<std::string>& Localization::Languages() {
    Read();
    return table.languages;
}

std::string Localization::Language() { return table.language; }

void Localization::SetLanguage(const std::string& language) {
    Read();
    // The handlers run only for a real change, and after the column is set, so they can ask for
    // texts at once.
    if (language == table.language || !std::ranges::count(table.languages, language)) return;
    table.language = language;
    FindColumn();
    onChanged();
}

void Localization::SetSource(std::function<std::string()> load) { table.source = std::move(load); }
// The old texts stay in memory until the next Read clears them.
void Localization::Forget() { table.read = false; }
