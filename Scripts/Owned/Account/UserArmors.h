#pragma once
#include "Dal/DAL/Api/ArmorsAPI.h"
#include "OwnedItems.h"

// The armor that the player owns, each piece with its upgrade level.
class UserArmors : public OwnedItems<UserArmors, Marrow::Legacy::Armors::UserArmor> {
public:
    using UserArmor = Marrow::Legacy::Armors::UserArmor;
    static constexpr DAL::Routes Server = DAL::Legacy::ArmorsAPI::All;
    static constexpr bool SendsAll = false;
    static int NumberOf(const std::string& key);

    static Routine LoadArmors() { return LoadData(); }
    // None when the player doesn't own it.
    UserArmor* GetUserArmorByName(const std::string& name) { return Find(NumberOf(name)); }
    bool IsHaveArmor(int armorId) const { return Find(armorId); }
    void AddArmor(int id, int level);  // one that is owned keeps its level
    int CountUserArmorOfLevelUpgrade(int levelUpgrade) const;
};
extern template class OwnedItems<UserArmors, Marrow::Legacy::Armors::UserArmor>;
