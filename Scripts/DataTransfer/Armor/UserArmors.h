#pragma once
#include "Dal/Marrow/Legacy/Inventory.h"
#include "Engine/Routines/Routine.h"
#include "ServerCopy.h"
#include "Singleton.h"

// The armor that the player owns, each piece with its upgrade level.
class UserArmors : public Singleton<UserArmors> {
public:
    using UserArmor = Marrow::Legacy::Armors::UserArmor;

    static Routine LoadArmors();
    UserArmor* GetUserArmorByName(const std::string& name);  // none when it is not owned
    bool IsHaveArmor(int armorId) const { return Find(armorId); }
    // One that is owned keeps its level. Both are sent.
    void AddArmor(int id, int level);
    void Upgrade(const std::string& name);  // one that he owns, by a level
    int CountUserArmorOfLevelUpgrade(int levelUpgrade) const;

private:
    static void Save(const UserArmor& armor);
    const UserArmor* Find(int id) const;
    std::vector<UserArmor> _have;
    static ServerCopy _copy;
};
