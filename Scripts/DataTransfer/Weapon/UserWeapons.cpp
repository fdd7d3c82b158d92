#include "UserWeapons.h"

#include "Dal/DAL/Api/WeaponsAPI.h"
#include "Dal/Marrow/Legacy/Catalogs/DbCatalog.h"

using Marrow::Legacy::Catalogs::DbCatalog;

Routine UserWeapons::LoadData() {
    const auto reply = DAL::Legacy::WeaponsAPI::GetAll();
    co_await reply->WaitUntilComplete();
    if (!reply->Succeeded() || !reply->Result()->Items) co_return;
    Instance()._owned.clear();
    for (const UserWeapon& weapon : *reply->Result()->Items) Instance()._owned[weapon.Id] = weapon;
}

UserWeapons::UserWeapon* UserWeapons::GetWeaponByName(const std::string& key) {
    const DbCatalog* entry = DbCatalog::GetByName("Weapons", key);
    const auto found = entry ? _owned.find(int16_t(entry->Id)) : _owned.end();
    return found == _owned.end() ? nullptr : &found->second;
}

std::vector<UserWeapons::UserWeapon> UserWeapons::myWeapons() const {
    std::vector<UserWeapon> all;
    for (const auto& [id, weapon] : _owned) all.push_back(weapon);
    return all;
}

void UserWeapons::Add(const std::string& key) {
    const DbCatalog* entry = DbCatalog::GetByName("Weapons", key);
    if (!entry || IsHaveWeapon(entry->Id)) return;
    UserWeapon weapon;
    weapon.Id = int16_t(entry->Id);
    _owned[weapon.Id] = weapon;
}

void UserWeapons::SaveData() const { DAL::Legacy::WeaponsAPI::SetGroup(myWeapons()); }
