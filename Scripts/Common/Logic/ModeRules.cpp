/*
 * Finds a mode's row in a table that is handed over through Table. Without a table, or for an
 * unknown number, one gets a row of None that has no match.
 */
#include "ModeRules.h"

#include <algorithm>

#include "GameMode.h"

// Null before any constructor runs, so a static Table in another file can set it whatever the
// order in which files are initialized.
static const std::vector<ModeRules>& (*table)() = nullptr;
ModeRules::Table::Table(const std::vector<ModeRules>& (*rows)()) { table = rows; }

const std::vector<ModeRules>& ModeRules::All() {
    static const std::vector<ModeRules> none;
    return table ? table() : none;
}
const ModeRules& ModeRules::Of(int mode) {
    static const ModeRules none{.mode = GameMode::None};
    const auto found = std::ranges::find(All(), mode, [](const ModeRules& one) { return int(one.mode); });
    return found == All().end() ? none : *found;
}
