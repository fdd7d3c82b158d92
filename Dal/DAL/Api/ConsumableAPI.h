#pragma once
#include "Dal/Marrow/Legacy/Inventory.h"
#include "Replies.h"

namespace DAL::Legacy {
    class ConsumableAPI {
    public:
        using UserConsumable = Marrow::Legacy::Consumables::UserConsumable;
        using Used = Marrow::Legacy::Weapons::UserConsumableUsed;

        static Reply<Response> SetGroup(const std::vector<UserConsumable>& items);
        static Reply<ListItemResponse<UserConsumable>> GetAll();
        static Reply<AloneValueResponse<Used>> GetUsed();
        static Reply<Response> SetUsed(const Used& used);
    };
}
