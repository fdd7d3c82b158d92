#pragma once
#include "ArmorSlot.h"
#include "ShopItem.h"

// A piece of armor, as the game's tables describe it.
struct ArmorItem : ShopItem {
    enum class Bonus { HP, SPEED, NONE };

    ArmorItem() = default;
    explicit ArmorItem(const std::string& key);
    static ArmorSlot GetSlot(const std::string& stringType);

    ArmorSlot slot = ArmorSlot::None;
    std::string setName;
    int armorPoints = 0;  // at the level that the player has
    Bonus bonus = Bonus::NONE;
    float bonusCoeff = 0;
    std::string keyBonus;  // of its text
};
DESCRIBE_ENUM(ArmorItem::Bonus, (HP, SPEED, NONE))
