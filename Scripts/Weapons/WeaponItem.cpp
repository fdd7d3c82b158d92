#include "WeaponItem.h"

#include "PropManager.h"

WeaponItem::WeaponItem(const std::string& key) {
    const auto number = [&](const char* field) { return PropManager::GameDataGetInt(key, field); };
    Type = PrizeType::GUN;
    ItemId = key;
    id = number("ItemID");
    rank = number("Rank");
    tier = number("Tier");
    OpenLevel = number("LevelToOpen");
    category = WeaponCategory(number("Slot"));
    damageByLevel = PropManager::GameDataGetString(key, "Damage");
    price = GetPrice();
}
