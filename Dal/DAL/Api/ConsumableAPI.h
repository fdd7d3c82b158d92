/*
 * Declares the calls for a player's consumables: those owned go as a list, those in use as one
 * value that holds the whole choice.
 */
#pragma once
#include "Dal/Marrow/Legacy/Inventory.h"
#include "Replies.h"

namespace DAL::Legacy {
    class ConsumableAPI {
    public:
        using UserConsumable = Marrow::Legacy::Consumables::UserConsumable;
        using Used = Marrow::Legacy::Weapons::UserConsumableUsed;

        // In both pairs the reading route stands first and the changing one second, as in
        // ArmorsAPI.
        static constexpr Routes All{"api/Legacy/Consumables/Get/All", "api/Legacy/Consumables/Set/Group"},
            InUse{"api/Legacy/Consumables/Used/Get", "api/Legacy/Consumables/Used/Set"};
        static Reply<Response> SetGroup(const std::vector<UserConsumable>& items);
        static Reply<ListItemResponse<UserConsumable>> GetAll();
        static Reply<AloneValueResponse<Used>> GetUsed();
        // In its turn: of two changes the later one must hold.
        static Reply<Response> SetUsed(const Used& used);
    };
}
