/*
 * Gives armor its numbers for the shared list: a key outside the Armor table, or without an
 * ItemID, has -1 and can't be added.
 */
#include "UserArmors.h"

#include "Engine/Data/GameData.h"

template class OwnedItems<UserArmors, Marrow::Legacy::Armors::UserArmor>;

int UserArmors::NumberOf(const std::string& key) {
    // The others are only found on the island.
    const bool canBeOwned = GameData::SchemaOf(key) == "Armor" && !GameData::Text(key, "ItemID").empty();
    return canBeOwned ? GameData::Whole(key, "ItemID") : -1;
}

void UserArmors::AddArmor(int id, int level) {
    UserArmor armor = Make(id);
    armor.Level = uint8_t(level);
    Put(armor, Adding);
}
int UserArmors::CountUserArmorOfLevelUpgrade(int levelUpgrade) const {
    // Levels count from 0 here: for levelUpgrade 3, pieces with Level 2 or more count.
    return int(std::ranges::count_if(Owned(), [&](const UserArmor& armor) { return armor.Level >= levelUpgrade - 1; }));
}
