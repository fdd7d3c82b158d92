#pragma once
#include <array>
#include <optional>

#include "ArmorSlot.h"

enum class PerkType : int16_t;
struct ArmorItem;

// The armor of one character: for each slot the set that its piece is of, "None" where there is none.
struct ArmorSet {
    static constexpr const char* None = "None";
    static constexpr std::array Slots{ArmorSlot::Head, ArmorSlot::Body, ArmorSlot::Arms, ArmorSlot::Legs};
    std::string setHead = None, setBody = None, setArms = None, setLegs = None;

    std::string& InSlot(ArmorSlot slot);  // not of None
    std::string GetSetNameInSlot(ArmorSlot slot) const;
    std::string GetKeyInSlot(ArmorSlot slot) const;  // of the piece, in whichever table it stands; empty without one
    std::optional<ArmorItem> GetItemInSlot(ArmorSlot slot) const;
    bool isHalf() const;  // two pieces are of one set

    // Of the sets that enough pieces are worn of; two such sets may have
    // the same one. All pieces of a set give more than half of them.
    std::vector<PerkType> GetActivePerks() const;
    bool HaveHalfBonus(PerkType perk) const { return HaveBonus(perk, "BonusHalf"); }
    bool HaveFullBonus(PerkType perk) const { return HaveBonus(perk, "BonusFull"); }
    bool operator==(const ArmorSet&) const = default;
    DESCRIBE(ArmorSet, (), (setHead, setBody, setArms, setLegs))

private:
    std::vector<std::string> SetsWith(const char* bonus) const;
    bool HaveBonus(PerkType perk, const char* bonus) const;
};
