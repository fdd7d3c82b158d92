#pragma once
#include "Calls.h"
#include "Dal/Marrow/Legacy/Skins.h"

namespace DAL::Legacy {
    class SkinsAPI {
    public:
        using UserSkin = Marrow::Legacy::Skins::UserSkin;
        using UserSkinCustom = Marrow::Legacy::Skins::UserSkinCustom;
        using UserSuite = Marrow::Legacy::Skins::UserSuite;

        static auto SetSimpleGroup(const std::vector<UserSkin>& items) { return SendListLater("api/Legacy/Skins/Simple/Set/Group", items); }
        static auto GetSimpleAll() { return GetList<UserSkin>("api/Legacy/Skins/Simple/Get/All"); }
        static auto SetCustomGroup(const std::vector<UserSkinCustom>& items) { return SendListLater("api/Legacy/Skins/Custom/Set/Group", items); }
        static auto GetCustomAll() { return GetList<UserSkinCustom>("api/Legacy/Skins/Custom/Get/All"); }
        static auto SetSuitesGroup(const std::vector<UserSuite>& items) { return SendListLater("api/Legacy/Skins/Simples/Set/Group", items); }
        static auto GetSuitesAll() { return GetList<UserSuite>("api/Legacy/Skins/Suites/Get/All"); }
        static auto GetUsed() { return Get<Marrow::Legacy::Skins::SkinCurrentResponse>("api/Legacy/Skins/Used/Get"); }
        // In its turn: of two changes the later one must hold.
        static auto SetUsed(const Marrow::Legacy::Skins::SkinState& state) {
            return SendFieldsLater("api/Legacy/Skins/Used/Set", {{"skinId", Number(state.SkinId)}, {"skinType", Number(state.Type)}});
        }
    };
}
