/*
 * Numbers grenades and medkits for the shared list; other tables, and numbers of 0 or less, give
 * -1, which Add ignores.
 */
#include "UserConsumables.h"

#include "Engine/Data/GameData.h"

template class OwnedItems<UserConsumables, Marrow::Legacy::Consumables::UserConsumable>;

// Weapons have numbers of their own.
int UserConsumables::NumberOf(const std::string& key) {
    const std::string& table = GameData::SchemaOf(key);
    if (table != "Grenades" && table != "Health" && table != "Consumables") return -1;
    const int number = GameData::Whole(key, "ItemID");
    return number > 0 ? number : -1;
}
