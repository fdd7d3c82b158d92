/*
 * Declares the calls for a player's armour: the pieces owned, as a list, and those worn, as a
 * single value. What they return is a handler, since the answer is still to come.
 */
#pragma once
#include "Dal/Marrow/Legacy/Inventory.h"
#include "Replies.h"

namespace DAL::Legacy {
    class ArmorsAPI {
    public:
        using UserArmor = Marrow::Legacy::Armors::UserArmor;
        using Used = Marrow::Legacy::Armors::UserArmorUsed;

        // The first route reads, the second changes.
        static constexpr Routes All{"api/Legacy/Armors/Get/All", "api/Legacy/Armors/Set/Group"};
        static constexpr Routes Worn{"api/Legacy/Armors/Used/Get", "api/Legacy/Armors/Used/Set"};
        static Reply<Response> SetGroup(const std::vector<UserArmor>& items);
        static Reply<ListItemResponse<UserArmor>> GetAll();
        static Reply<AloneValueResponse<Used>> GetUsed();
        // In its turn: of two changes the later one must hold.
        static Reply<Response> SetUsed(const Used& used);
    };
}
