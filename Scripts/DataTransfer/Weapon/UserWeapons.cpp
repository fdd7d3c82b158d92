/*
 * Keeps the owned weapons by id and sends the whole set after a change. Callers name weapons by
 * key, which the Weapons catalog turns into an id. Add and Upgrade wait for a good copy, as a set
 * sent after a failed load would lack what the server has.
 */
#include "UserWeapons.h"

#include "Dal/DAL/Api/WeaponsAPI.h"
#include "Dal/Marrow/Legacy/Catalogs/DbCatalog.h"
#include "Events.h"

using Marrow::Legacy::Catalogs::DbCatalog;

ServerCopy UserWeapons::_copy{&UserWeapons::LoadData};

Routine UserWeapons::LoadData() {
    const auto reply = DAL::Legacy::WeaponsAPI::GetAll();
    co_await reply->WaitUntilComplete();
    const auto* const weapons = _copy.Take(reply);
    if (!weapons) co_return;
    Instance()._owned.clear();
    for (const UserWeapon& weapon : *weapons) Instance()._owned[weapon.Id] = weapon;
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
    if (!entry) return;
    _copy.WhenLoaded([this, id = int16_t(entry->Id)] {
        // The brackets create the entry, which does not know its id yet. An owned weapon is left
        // alone, but the set is sent in either case.
        if (!IsHaveWeapon(id)) _owned[id].Id = id;
        SaveData();
    });
}

void UserWeapons::Upgrade(const std::string& key) {
    _copy.WhenLoaded([this, key] {
        // Looked up after the wait, because a load clears the map and would leave an earlier
        // pointer dangling.
        UserWeapon* const weapon = GetWeaponByName(key);
        // At 255 one more level would wrap round to 0.
        if (!weapon || weapon->Level == UINT8_MAX) return;
        weapon->Level++;
        SaveData();
        Events::OnItemChanged(key);
    });
}

void UserWeapons::SaveData() const {
    // Needed here too, since WeaponData calls this directly and not through WhenLoaded.
    if (_copy.MayWrite()) DAL::Legacy::WeaponsAPI::SetGroup(myWeapons());
}
