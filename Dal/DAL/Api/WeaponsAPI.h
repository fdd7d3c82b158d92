/*
 * Declares the calls for the weapons that a player has and for what is in use. The two have
 * separate routes, so changing what is in use doesn't send the list again.
 */
#pragma once
#include "Dal/Marrow/Legacy/Inventory.h"
#include "Replies.h"

namespace DAL::Legacy {
    class WeaponsAPI {
    public:
        using UserWeapon = Marrow::Legacy::Weapons::UserWeapon;
        using Used = Marrow::Legacy::Weapons::UserWeaponUsed;

        static constexpr Routes All{"api/Legacy/Weapons/Get/All", "api/Legacy/Weapons/Set/Group"};
        static constexpr Routes InUse{"api/Legacy/Weapons/Used/Get", "api/Legacy/Weapons/Used/Set"};
        static Reply<Response> SetGroup(const std::vector<UserWeapon>& items);
        static Reply<ListItemResponse<UserWeapon>> GetAll();
        // Gives the type that SetUsed takes, so the caller can change what was read and send it
        // back.
        static Reply<AloneValueResponse<Used>> GetUsed();
        // In its turn: of two changes the later one must hold.
        static Reply<Response> SetUsed(const Used& used);
    };
}
