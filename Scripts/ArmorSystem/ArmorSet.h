#pragma once
#include <array>

#include "ArmorItem.h"

// The armor of one character: for each slot the set that its piece is of, "None" where there is none.
struct ArmorSet {
    static constexpr const char* None = "None";
    static constexpr std::array Slots{ArmorSlot::Head, ArmorSlot::Body, ArmorSlot::Arms, ArmorSlot::Legs};
    std::string setHead = None, setBody = None, setArms = None, setLegs = None;

    std::string& InSlot(ArmorSlot slot);  // not of None
    std::string GetSetNameInSlot(ArmorSlot slot) const;
    std::optional<ArmorItem> GetItemInSlot(ArmorSlot slot) const;
    bool isHalf() const;  // two pieces are of one set
    bool operator==(const ArmorSet&) const = default;
};
