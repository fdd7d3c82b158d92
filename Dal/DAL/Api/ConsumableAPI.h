#pragma once
#include "Calls.h"
#include "Dal/Marrow/Legacy/Inventory.h"

namespace DAL::Legacy {
    class ConsumableAPI {
    public:
        using UserConsumable = Marrow::Legacy::Consumables::UserConsumable;
        using Used = Marrow::Legacy::Weapons::UserConsumableUsed;

        static auto SetGroup(const std::vector<UserConsumable>& items) { return SendListLater("api/Legacy/Consumables/Set/Group", items); }
        static auto GetAll() { return GetList<UserConsumable>("api/Legacy/Consumables/Get/All"); }
        static auto GetUsed() { return GetValue<Used>("api/Legacy/Consumables/Used/Get"); }
        static auto SetUsed(const Used& used) { return SendValue("api/Legacy/Consumables/Used/Set", used, Param::Data | Param::UserId); }
    };
}
