#pragma once
#include "Calls.h"
#include "Dal/Marrow/Legacy/Inventory.h"

namespace DAL::Legacy {
    class WeaponsAPI {
    public:
        using UserWeapon = Marrow::Legacy::Weapons::UserWeapon;
        using Used = Marrow::Legacy::Weapons::UserWeaponUsed;

        static constexpr Routes All{"api/Legacy/Weapons/Get/All", "api/Legacy/Weapons/Set/Group"};
        static auto SetGroup(const std::vector<UserWeapon>& items) { return SendListLater(All.set, items); }
        static auto GetAll() { return GetList<UserWeapon>(All.get); }
        static auto GetUsed() { return GetValue<Used>("api/Legacy/Weapons/Used/Get"); }
        static auto SetUsed(const Used& used) { return SendValue("api/Legacy/Weapons/Used/Set", used); }
    };
}
