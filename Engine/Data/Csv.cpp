/*
 * Splits comma-separated text in one pass over its characters, then turns the rows below the first
 * into maps by column name.
 */
#include "Csv.h"

std::vector<std::vector<std::string>> ReadCsv(std::string_view bytes) {
    // The byte order mark would otherwise become part of the first column's name.
    if (bytes.starts_with("\xef\xbb\xbf")) bytes.remove_prefix(3);
    std::vector<std::vector<std::string>> rows{{""}};
    bool quoted = false;
    for (size_t i = 0; i < bytes.size(); i++) {
        const char c = bytes[i];
        // Must come before the plain quote: in "a""b" the pair adds one quote and the cell stays
        // open, giving a"b.
        if (c == '"' && quoted && i + 1 < bytes.size() && bytes[i + 1] == '"') rows.back().back() += bytes[i++];
        else if (c == '"') quoted = !quoted;
        else if (c == ',' && !quoted) rows.back().emplace_back();
        else if (c == '\n' && !quoted) rows.push_back({""});
        else if (c != '\r' || quoted) rows.back().back() += c;
    }
    return rows;
}

std::vector<std::map<std::string, std::string>> ReadTable(std::string_view bytes) {
    const std::vector<std::vector<std::string>> rows = ReadCsv(bytes);
    std::vector<std::map<std::string, std::string>> table;
    for (size_t i = 1; i < rows.size(); i++) {
        // Passes over blank lines and the row of one empty cell that a final line end leaves.
        if (rows[i].size() < 2) continue;
        auto& row = table.emplace_back();
        // A short row lacks its last columns, and cells beyond the header are dropped.
        for (size_t k = 0; k < rows[0].size() && k < rows[i].size(); k++) row[rows[0][k]] = rows[i][k];
    }
    return table;
}
