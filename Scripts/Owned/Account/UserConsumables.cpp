#include "UserConsumables.h"

#include "Engine/Data/GameData.h"

template class OwnedItems<UserConsumables, Marrow::Legacy::Consumables::UserConsumable>;

// Weapons have numbers of their own.
int UserConsumables::NumberOf(const std::string& key) {
    const std::string& table = GameData::SchemaOf(key);
    const int number =
        table == "Grenades" || table == "Health" || table == "Consumables" ? GameData::Whole(key, "ItemID") : 0;
    return number > 0 ? number : -1;
}
