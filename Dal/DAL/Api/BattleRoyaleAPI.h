#pragma once
#include "Calls.h"
#include "Dal/Marrow/Legacy/Progress.h"

namespace DAL::Legacy {
    class BattleRoyaleAPI {
    public:
        using RessurectInfo = Marrow::Legacy::BattleRoyale::RessurectInfo;

        static constexpr Routes Tags{"api/Legacy/BattleRoyale/Tags/Get", "api/Legacy/BattleRoyale/Tags/Set"};
        static auto GetTags() { return GetValue<int32_t>(Tags.get); }
        static auto SetTags(int amount) { return SendFieldsLater(Tags.set, {{"amount", Number(amount)}}); }
        static auto Set(const std::string& data) { return SendValueLater("api/Legacy/BattleRoyale/Data/Set", data); }
        static auto Get() { return GetValue<std::string>("api/Legacy/BattleRoyale/Data/Get"); }
        static auto GetRessurectInfo() { return GetValue<RessurectInfo>("api/Legacy/BattleRoyale/Ressurect/Get"); }
        static auto SetRessurectInfo(uint8_t amount, const DateTime& lastDate) {
            return SendValue("api/Legacy/BattleRoyale/Ressurect/Set", RessurectInfo{amount, lastDate});
        }
    };
}
