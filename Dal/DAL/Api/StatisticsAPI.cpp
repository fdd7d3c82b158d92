/*
 * Writes and reads two sets of battle figures: the streak with the win rate, and
 * BattleStatisticInfo.
 */
#include "StatisticsAPI.h"

#include "Calls.h"

using namespace DAL::Legacy;

auto StatisticsAPI::SetBattleRate(const Marrow::Legacy::Statistics::Streak& streak,
    const Marrow::Legacy::Statistics::WinRate& winRate) -> Reply<Response> {
    // Both parts go in one request, so the backend doesn't get a new streak without the win rate
    // that belongs to it.
    Marrow::Legacy::Statistics::BattleRateRequest request(BattleRate.set);
    request.WinRate = winRate;
    request.Streak = streak;
    return SendLater(request);
}
auto StatisticsAPI::GetBattleRate() -> Reply<Marrow::Legacy::Statistics::BattleRateResponse> {
    // BattleRateResponse is a response itself, so no AloneValueResponse is put around it as
    // GetBattleInfo does.
    return Get<Marrow::Legacy::Statistics::BattleRateResponse>(BattleRate.get);
}
auto StatisticsAPI::SetBattleInfo(const BattleStatisticInfo& info) -> Reply<Response> {
    return SendValueLater(Battles.set, info);
}
auto StatisticsAPI::GetBattleInfo() -> Reply<AloneValueResponse<BattleStatisticInfo>> {
    return GetValue<BattleStatisticInfo>(Battles.get);
}
