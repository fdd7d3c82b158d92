#pragma once
#include "Calls.h"
#include "Dal/Marrow/Legacy/Inventory.h"

namespace DAL::Legacy {
    class ArmorsAPI {
    public:
        using UserArmor = Marrow::Legacy::Armors::UserArmor;
        using Used = Marrow::Legacy::Armors::UserArmorUsed;

        static constexpr Routes All{"api/Legacy/Armors/Get/All", "api/Legacy/Armors/Set/Group"}, Worn{"api/Legacy/Armors/Used/Get", "api/Legacy/Armors/Used/Set"};
        static auto SetGroup(const std::vector<UserArmor>& items) { return SendListLater(All.set, items); }
        static auto GetAll() { return GetList<UserArmor>(All.get); }
        static auto GetUsed() { return GetValue<Used>(Worn.get); }
        // In its turn: of two changes the later one must hold.
        static auto SetUsed(const Used& used) { return SendValueLater(Worn.set, used, Param::Data | Param::UserId); }
    };
}
