/*
 * Answers what a set of worn pieces amounts to: which item is in a slot, and which sets have
 * enough pieces for a bonus. Everything is worked out at each call from four set names and the
 * tables, so a change through InSlot counts at once.
 */
#include "ArmorSet.h"

#include <algorithm>

#include "ArmorItem.h"
#include "Engine/Data/GameData.h"
#include "PerkType.h"

// Whatever is not head, body or arms ends at the legs, None included, so callers must rule that
// out first.
std::string& ArmorSet::InSlot(ArmorSlot slot) {
    if (slot == ArmorSlot::Head) return setHead;
    if (slot == ArmorSlot::Body) return setBody;
    if (slot == ArmorSlot::Arms) return setArms;
    return setLegs;
}
std::string ArmorSet::GetSetNameInSlot(ArmorSlot slot) const {
    // The cast is harmless because InSlot only picks a field, and the name is returned as a copy.
    return slot == ArmorSlot::None ? "" : const_cast<ArmorSet*>(this)->InSlot(slot);
}

// A set X on the head gives the key Head_X. It counts only if that row names the same set, so a
// set without a piece for this slot gives an empty key.
std::string ArmorSet::GetKeyInSlot(ArmorSlot slot) const {
    const std::string set = GetSetNameInSlot(slot), key = PrintMember(int(slot), MembersOf(slot)) + "_" + set;
    return !set.empty() && GameData::Text(key, "SetName") == set ? key : "";
}

std::optional<ArmorItem> ArmorSet::GetItemInSlot(ArmorSlot slot) const {
    const std::string key = GetKeyInSlot(slot);
    return key.empty() ? std::nullopt : std::optional<ArmorItem>(key);
}

bool ArmorSet::isHalf() const {
    const std::array names{setHead, setBody, setArms, setLegs};
    const auto isOfSeveral = [&](const std::string& name) {
        // Empty slots share the name "None" and would otherwise pass for a set.
        return name != None && std::ranges::count(names, name) > 1;
    };
    return std::ranges::any_of(names, isOfSeveral);
}

// Those that as many pieces are worn of as their table asks for, in the order of the pieces.
std::vector<std::string> ArmorSet::SetsWith(const char* bonus) const {
    const std::array names{setHead, setBody, setLegs, setArms};
    std::vector<std::string> sets;
    for (const std::string& name : names) {
        const int needed = GameData::Whole(name, bonus);
        // If a set asks for 2 under BonusHalf and 4 under BonusFull, three worn pieces are enough
        // for the first only. A need of 0 means that the set has no such bonus.
        const bool isEnough = needed > 0 && std::ranges::count(names, name) >= needed;
        // A name turns up once for each piece worn, but its set is listed once.
        if (isEnough && !std::ranges::count(sets, name)) sets.push_back(name);
    }
    return sets;
}
static PerkType PerkOf(const std::string& set) { return PerkType(GameData::Whole(set, "Perk")); }
std::vector<PerkType> ArmorSet::GetActivePerks() const {
    std::vector<PerkType> perks;
    for (const std::string& set : SetsWith("BonusHalf")) perks.push_back(PerkOf(set));
    return perks;
}
bool ArmorSet::HaveBonus(PerkType perk, const char* bonus) const {
    return std::ranges::any_of(SetsWith(bonus), [&](const std::string& set) { return PerkOf(set) == perk; });
}
