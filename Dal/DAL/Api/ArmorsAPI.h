#pragma once
#include "Calls.h"
#include "Dal/Marrow/Legacy/Inventory.h"

namespace DAL::Legacy {
    class ArmorsAPI {
    public:
        using UserArmor = Marrow::Legacy::Armors::UserArmor;
        using Used = Marrow::Legacy::Armors::UserArmorUsed;

        static auto SetGroup(const std::vector<UserArmor>& items) { return SendListLater("api/Legacy/Armors/Set/Group", items); }
        static auto GetAll() { return GetList<UserArmor>("api/Legacy/Armors/Get/All"); }
        static auto GetUsed() { return GetValue<Used>("api/Legacy/Armors/Used/Get"); }
        // In its turn: of two changes the later one must hold.
        static auto SetUsed(const Used& used) { return SendValueLater("api/Legacy/Armors/Used/Set", used, Param::Data | Param::UserId); }
    };
}
