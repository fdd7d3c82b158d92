/*
 * Asks the three stores whether one carries the entry that marks a damaged file, and deletes that
 * entry from all of them.
 */
#include "LostSettings.h"

#include <algorithm>
#include <array>

#include "StoredSettings.h"

static std::array<StoredSettings*, 3> All() {
    return {&StoredSettings::Protected(), &StoredSettings::Plain(), &StoredSettings::Account()};
}

bool LostSettings::AreThere() {
    return std::ranges::any_of(All(), [](StoredSettings* settings) { return settings->Get(Entry, false); });
}
void LostSettings::Forget() {
    for (StoredSettings* const settings : All()) settings->Delete(Entry);
}
