#pragma once
#include "Calls.h"
#include "Dal/Marrow/Legacy/Progress.h"

namespace DAL::Legacy {
    class StatisticsAPI {
    public:
        using BattleStatisticInfo = Marrow::Legacy::Statistics::BattleStatisticInfo;

        static auto SetBattleRate(const Marrow::Legacy::Statistics::Streak& streak, const Marrow::Legacy::Statistics::WinRate& winRate) {
            Marrow::Legacy::Statistics::BattleRateRequest request("api/Legacy/BattleRate/Set/Alone");
            request.WinRate = winRate;
            request.Streak = streak;
            return SendLater(request);
        }
        static auto GetBattleRate() { return Get<Marrow::Legacy::Statistics::BattleRateResponse>("api/Legacy/BattleRate/Get/Alone"); }
        static constexpr Routes Battles{"api/Legacy/BattleInfo/Get/Alone", "api/Legacy/BattleInfo/Set/Alone"};
        static auto SetBattleInfo(const BattleStatisticInfo& info) { return SendValue(Battles.set, info); }
        static auto GetBattleInfo() { return GetValue<BattleStatisticInfo>(Battles.get); }
    };
}
