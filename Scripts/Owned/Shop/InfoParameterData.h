#pragma once
#include <optional>

#include "ShopItem.h"

// One value of an item as the shop shows it, such as "Fire rate
// 4.3", and what its next upgrade makes of it, once one has it.
struct InfoParameterData {
    std::string LocalizationKey, Value, Gain;  // "+0.2"; none: it stays as it is

    static std::vector<InfoParameterData> Of(const ShopItem& item);
    // What else than its damage grows from one line of the tables to another: rounds, pace or blast.
    static std::optional<InfoParameterData> GrowthOf(const std::string& weapon, int line, int next);

    // Up to how many meters a weapon does its whole damage.
    static std::string RangeOf(const std::string& weapon);

    std::string Text() const { return Value + (Gain.empty() ? "" : " [4fddbb]" + Gain); }
};
