#pragma once
#include "Engine/Describe/Describe.h"

enum class ArmorSlot { Head, Body, Arms, Legs, None };
DESCRIBE_ENUM(ArmorSlot, (Head, Body, Arms, Legs, None))

// As tables write it. Any other word is None.
inline ArmorSlot ReadArmorSlot(const std::string& name) {
    for (const auto& [member, number] : MembersOf(ArmorSlot()))
        if (member == name) return ArmorSlot(number);
    return ArmorSlot::None;
}
