/*
 * Finds a weapon's catalogue Id by name; -1 means unknown, and WeaponData::Choose ignores such a
 * weapon.
 */
#include "UserWeapons.h"

template class OwnedItems<UserWeapons, Marrow::Legacy::Weapons::UserWeapon>;

int UserWeapons::NumberOf(const std::string& key) {
    const auto* entry = Marrow::Legacy::Catalogs::DbCatalog::GetWeaponByName(key);
    return entry ? entry->Id : -1;
}
