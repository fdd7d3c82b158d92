/*
 * Finds the set name of each slot and, through the current mode's armor table, the piece that
 * belongs to it.
 */
#include "ArmorSet.h"

#include <algorithm>

#include "ArmorController.h"

std::string& ArmorSet::InSlot(ArmorSlot slot) {
    // Whatever is not head, body or arms ends at the legs, None included.
    return slot == ArmorSlot::Head ? setHead : slot == ArmorSlot::Body ? setBody : slot == ArmorSlot::Arms ? setArms : setLegs;
}
std::string ArmorSet::GetSetNameInSlot(ArmorSlot slot) const { return slot == ArmorSlot::None ? "" : const_cast<ArmorSet*>(this)->InSlot(slot); }

std::optional<ArmorItem> ArmorSet::GetItemInSlot(ArmorSlot slot) const {
    for (const ArmorItem& item : ArmorController::AllArmor())
        if (item.slot == slot && item.setName == GetSetNameInSlot(slot)) return item;
    return {};
}

bool ArmorSet::isHalf() const {
    const std::array names{setHead, setBody, setArms, setLegs};
    // Empty slots do not count as a pair: two pieces of one set and two empty slots give true,
    // four empty ones false.
    return std::ranges::any_of(names, [&](const std::string& name) { return name != None && std::ranges::count(names, name) > 1; });
}
