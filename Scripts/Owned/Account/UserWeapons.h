#pragma once
#include "Dal/DAL/Api/WeaponsAPI.h"
#include "OwnedItems.h"

// The weapons that the player owns, each with its upgrade level.
class UserWeapons : public OwnedItems<UserWeapons, Marrow::Legacy::Weapons::UserWeapon> {
public:
    using UserWeapon = Marrow::Legacy::Weapons::UserWeapon;
    static constexpr DAL::Routes Server = DAL::Legacy::WeaponsAPI::All;
    static int NumberOf(const std::string& key);

    UserWeapon* GetWeaponByName(const std::string& key) { return Find(NumberOf(key)); }  // none when it is not owned
    bool IsHaveWeapon(int id) const { return Find(id); }
    std::vector<UserWeapon> myWeapons() const { return Owned(); }
};
extern template class OwnedItems<UserWeapons, Marrow::Legacy::Weapons::UserWeapon>;
