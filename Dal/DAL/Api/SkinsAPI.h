#pragma once
#include "Calls.h"
#include "Dal/Marrow/Legacy/Skins.h"

namespace DAL::Legacy {
    class SkinsAPI {
    public:
        using UserSkin = Marrow::Legacy::Skins::UserSkin;
        using UserSkinCustom = Marrow::Legacy::Skins::UserSkinCustom;
        using UserSuite = Marrow::Legacy::Skins::UserSuite;

        static constexpr Routes Simple{"api/Legacy/Skins/Simple/Get/All", "api/Legacy/Skins/Simple/Set/Group"},
            Custom{"api/Legacy/Skins/Custom/Get/All", "api/Legacy/Skins/Custom/Set/Group"},
            Suites{"api/Legacy/Skins/Suites/Get/All", "api/Legacy/Skins/Simples/Set/Group"}, Worn{"api/Legacy/Skins/Used/Get", "api/Legacy/Skins/Used/Set"};

        static auto SetSimpleGroup(const std::vector<UserSkin>& items) { return SendListLater(Simple.set, items); }
        static auto GetSimpleAll() { return GetList<UserSkin>(Simple.get); }
        static auto SetCustomGroup(const std::vector<UserSkinCustom>& items) { return SendListLater(Custom.set, items); }
        static auto GetCustomAll() { return GetList<UserSkinCustom>(Custom.get); }
        static auto SetSuitesGroup(const std::vector<UserSuite>& items) { return SendListLater(Suites.set, items); }
        static auto GetSuitesAll() { return GetList<UserSuite>(Suites.get); }
        static auto GetUsed() { return Get<Marrow::Legacy::Skins::SkinCurrentResponse>(Worn.get); }
        // In its turn: of two changes the later one must hold.
        static auto SetUsed(const Marrow::Legacy::Skins::SkinState& state) {
            return SendFieldsLater(Worn.set, {{"skinId", Number(state.SkinId)}, {"skinType", Number(state.Type)}});
        }
    };
}
