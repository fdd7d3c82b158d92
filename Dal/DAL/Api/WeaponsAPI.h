#pragma once
#include "Calls.h"
#include "Dal/Marrow/Legacy/Inventory.h"

namespace DAL::Legacy {
    class WeaponsAPI {
    public:
        using UserWeapon = Marrow::Legacy::Weapons::UserWeapon;
        using Used = Marrow::Legacy::Weapons::UserWeaponUsed;

        static auto SetGroup(const std::vector<UserWeapon>& items) { return SendListLater("api/Legacy/Weapons/Set/Group", items); }
        static auto GetAll() { return GetList<UserWeapon>("api/Legacy/Weapons/Get/All"); }
        static auto GetUsed() { return GetValue<Used>("api/Legacy/Weapons/Used/Get"); }
        static auto SetUsed(const Used& used) { return SendValue("api/Legacy/Weapons/Used/Set", used); }
    };
}
