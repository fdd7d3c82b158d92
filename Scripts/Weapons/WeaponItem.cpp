/*
 * Fills a gun's shop entry from the game data; the slot number is the category, so 4 means Rifle.
 */
#include "WeaponItem.h"

#include "PropManager.h"

WeaponItem::WeaponItem(const std::string& key) : ShopItem(PrizeType::GUN, key, "LevelToOpen") {
    category = WeaponCategory(PropManager::GameDataGetInt(key, "Slot"));
    damageByLevel = PropManager::GameDataGetString(key, "Damage");
}
