/*
 * Declares the calls for the skins that a player has and for the one in use. Simple skins, custom
 * skins and suites each have a setter for a group and a getter for all. The skin in use is read
 * and written apart from them, so changing it doesn't send the lists again.
 */
#pragma once
#include "Dal/Marrow/Legacy/Skins.h"
#include "Replies.h"

namespace DAL::Legacy {
    class SkinsAPI {
    public:
        using UserSkin = Marrow::Legacy::Skins::UserSkin;
        using UserSkinCustom = Marrow::Legacy::Skins::UserSkinCustom;
        using UserSuite = Marrow::Legacy::Skins::UserSuite;

        static constexpr Routes Simple{"api/Legacy/Skins/Simple/Get/All", "api/Legacy/Skins/Simple/Set/Group"};
        static constexpr Routes Custom{"api/Legacy/Skins/Custom/Get/All", "api/Legacy/Skins/Custom/Set/Group"};
        static constexpr Routes Suites{"api/Legacy/Skins/Suites/Get/All", "api/Legacy/Skins/Simples/Set/Group"};
        // Stands for one state and not a list: SetUsed sends a SkinState there, and GetUsed reads
        // a SkinCurrentResponse.
        static constexpr Routes Worn{"api/Legacy/Skins/Used/Get", "api/Legacy/Skins/Used/Set"};

        static Reply<Response> SetSimpleGroup(const std::vector<UserSkin>& items);
        static Reply<ListItemResponse<UserSkin>> GetSimpleAll();
        static Reply<Response> SetCustomGroup(const std::vector<UserSkinCustom>& items);
        static Reply<ListItemResponse<UserSkinCustom>> GetCustomAll();
        static Reply<Response> SetSuitesGroup(const std::vector<UserSuite>& items);
        static Reply<ListItemResponse<UserSuite>> GetSuitesAll();
        static Reply<Marrow::Legacy::Skins::SkinCurrentResponse> GetUsed();
        // In its turn: of two changes the later one must hold.
        static Reply<Response> SetUsed(const Marrow::Legacy::Skins::SkinState& state);
    };
}
