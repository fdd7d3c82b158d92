#pragma once
#include <string>

#include "ArmorSlot.h"

// A piece of armor, as the game's tables describe it.
struct ArmorItem {
    enum class Bonus { HP, SPEED, NONE };

    ArmorItem() = default;
    explicit ArmorItem(const std::string& key);
    static ArmorSlot GetSlot(const std::string& stringType) { return ReadArmorSlot(stringType); }
    // Of the text that names it.
    static const char* KeyOf(Bonus bonus) { return bonus == Bonus::HP ? "0682" : bonus == Bonus::SPEED ? "0683" : ""; }

    std::string ItemId;  // its key in the tables
    ArmorSlot slot = ArmorSlot::None;
    std::string setName;
    int rank = 0;  // among those of its slot
    Bonus bonus = Bonus::NONE;
    float bonusCoeff = 0;
    std::string keyBonus;

    int Level() const;        // of the player's own; 0 when he has none
    int armorPoints() const;  // at that level
};
DESCRIBE_ENUM(ArmorItem::Bonus, (HP, SPEED, NONE))
