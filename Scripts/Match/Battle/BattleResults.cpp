/*
 * Judges the last match and pays its reward in steps: Pay raises the totals kept here and gives
 * only the rise.
 */
#include "BattleResults.h"

#include "GameMode.h"
#include "KorBaff.h"

GameMode BattleResults::LastGameMode = GameMode::None;

bool BattleResults::WentWell() {
    return MatchResult == ::MatchResult::Win || (Place > 0 && Place * 2 <= PlayersOnStart) ||
        (Score > 0 && Score == Best);
}

static MatchReward Highest(const MatchReward& one, const MatchReward& other) {
    return {std::max(one.Experience, other.Experience), std::max(one.Coins, other.Coins)};
}
void BattleResults::Pay(const MatchReward& earned) {
    const MatchReward before = Reward, boost = BoosterOfKorness::KorBaff::Instance().MoreFor(earned);
    Boost = Highest(Boost, boost);  // the booster may have run out since
    // With 10 coins had, 15 earned and a boost of 5, the total becomes 20 and 10 are given. A
    // lower sum later gives 0.
    Reward = Highest(before, {earned.Experience + Boost.Experience, earned.Coins + Boost.Coins});
    MatchReward{Reward.Experience - before.Experience, Reward.Coins - before.Coins}.Give();
}
