#pragma once
#include <map>

#include "Dal/Marrow/Legacy/Inventory.h"
#include "Engine/Routines/Routine.h"
#include "ServerCopy.h"
#include "Singleton.h"

// The weapons that the player owns, each with its upgrade level.
class UserWeapons : public Singleton<UserWeapons> {
public:
    using UserWeapon = Marrow::Legacy::Weapons::UserWeapon;

    static Routine LoadData();
    UserWeapon* GetWeaponByName(const std::string& key);  // none when it is not owned
    bool IsHaveWeapon(int id) const { return _owned.contains(int16_t(id)); }
    std::vector<UserWeapon> myWeapons() const;

    // A new one begins without upgrades; one that is owned stays as it is. Tells the server.
    void Add(const std::string& key);
    void Upgrade(const std::string& key);  // one that he owns, by a level
    void SaveData() const;

private:
    std::map<int16_t, UserWeapon> _owned;
    static ServerCopy _copy;
};
