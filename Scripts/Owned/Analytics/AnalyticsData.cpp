/*
 * Counts the player's wins, losses and rows of equal results in memory, and exchanges them with
 * the server through Copy. AddMatch, ResetOnLevel and Save count on a successful Load, so callers
 * go through Copy.WhenLoaded. AddMatch changes the numbers but leaves it to its caller to save
 * them.
 */
#include "AnalyticsData.h"

#include "Dal/DAL/Api/StatisticsAPI.h"
#include "Engine/Data/Json.h"
#include "ServerCopy.h"

using DAL::Legacy::StatisticsAPI;
using enum MatchResult;

ServerCopy AnalyticsData::Copy{StatisticsAPI::BattleRate.set, &AnalyticsData::Load};

Routine AnalyticsData::Load() {
    const auto reply = Copy.Asked(StatisticsAPI::GetBattleRate());
    co_await reply->WaitUntilComplete();
    const bool isThere = reply->Succeeded() && reply->Result()->WinRate && reply->Result()->Streak;
    if (isThere) {
        Marrow::Legacy::Statistics::BattleRateRequest last;
        last.WinRate = reply->Result()->WinRate;
        last.Streak = reply->Result()->Streak;
        // Changes that are not yet sent are newer than the reply, so they are read over it;
        // without this, loading would undo them.
        for (const DAL::DataTransportTask& change : Copy.Unsent()) Json::Read(change.Field("data"), last);
        winRate = *last.WinRate;
        winStreak = *last.Streak;
    }
    Copy.SetLoaded(isThere);
}
void AnalyticsData::Save() { StatisticsAPI::SetBattleRate(winStreak, winRate); }
void AnalyticsData::ResetOnLevel() {
    if (!winRate.WinOnLevel && !winRate.LoseOnLevel) return;
    winRate.WinOnLevel = winRate.LoseOnLevel = 0;
    Save();
}

AnalyticsData::EndedStreak AnalyticsData::AddMatch(MatchResult result) {
    if (result == Win) {
        winRate.WinTotal++;
        winRate.WinOnLevel++;
    }
    if (result == Lose) {
        winRate.LoseTotal++;
        winRate.LoseOnLevel++;
    }
    return GetNewStreak(result);
}
AnalyticsData::EndedStreak AnalyticsData::GetNewStreak(MatchResult newResult) {
    const auto before = MatchResult(uint8_t(winStreak.Result));
    if (newResult == before) {
        winStreak.Current++;
        return {};
    }
    // After three wins a loss finds length 3, starts Current again at 1 and returns a Winstreak of
    // length 3. A result that is neither Win nor Lose ends a row too, but its own row returns no
    // event.
    const int length = std::exchange(winStreak.Current, 1);
    winStreak.Result = int(newResult);
    if (length < 2) return {};
    if (before == Win) return {"Winstreak", ++winStreak.WinCount, length};
    if (before == Lose) return {"Losestreak", ++winStreak.LoseCount, length};
    return {};
}
