#pragma once
#include "Engine/Describe/Describe.h"
#include "ShopItem.h"

enum class WeaponCategory { None, Pistol, Knife, MachineGun, Rifle, Heavy };
DESCRIBE_ENUM(WeaponCategory, (None, Pistol, Knife, MachineGun, Rifle, Heavy))

// A weapon, as the game's tables describe it to the shop.
struct WeaponItem : ShopItem {
    WeaponItem() = default;
    explicit WeaponItem(const std::string& key);

    WeaponCategory category = WeaponCategory::None;
    std::string damageByLevel;  // a line for each upgrade level
};
