/*
 * Declares two independent pairs of calls, one for the streak and win rate and one for
 * BattleStatisticInfo, each with its own routes.
 */
#pragma once
#include "Dal/Marrow/Legacy/Progress.h"
#include "Replies.h"

namespace DAL::Legacy {
    class StatisticsAPI {
    public:
        using BattleStatisticInfo = Marrow::Legacy::Statistics::BattleStatisticInfo;

        static constexpr Routes BattleRate{"api/Legacy/BattleRate/Get/Alone", "api/Legacy/BattleRate/Set/Alone"};
        /* Both must be given even when only one has changed, as they fill the same request. */
        static Reply<Response> SetBattleRate(
            const Marrow::Legacy::Statistics::Streak& streak, const Marrow::Legacy::Statistics::WinRate& winRate);
        static Reply<Marrow::Legacy::Statistics::BattleRateResponse> GetBattleRate();
        static constexpr Routes Battles{"api/Legacy/BattleInfo/Get/Alone", "api/Legacy/BattleInfo/Set/Alone"};
        static Reply<Response> SetBattleInfo(const BattleStatisticInfo& info);
        static Reply<AloneValueResponse<BattleStatisticInfo>> GetBattleInfo();
    };
}
