#include "BattleResults.h"

#include "GameMode.h"
#include "KorBaff.h"

GameMode BattleResults::LastGameMode = GameMode::None;

bool BattleResults::WentWell() {
    return MatchResult == ::MatchResult::Win || (Place > 0 && Place * 2 <= PlayersOnStart) ||
        (Score > 0 && Score == Best);
}

void BattleResults::Pay(const MatchReward& earned) {
    const MatchReward before = Reward, boost = BoosterOfKorness::KorBaff::Instance().MoreFor(earned);
    // It may have run out since he had it
    Boost = {std::max(Boost.Experience, boost.Experience), std::max(Boost.Coins, boost.Coins)};
    Reward = {std::max(before.Experience, earned.Experience + Boost.Experience),
        std::max(before.Coins, earned.Coins + Boost.Coins)};
    MatchReward{Reward.Experience - before.Experience, Reward.Coins - before.Coins}.Give();
}
