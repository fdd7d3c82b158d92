#include "BattleResults.h"

#include "GameMode.h"
#include "KorBaff.h"

GameMode BattleResults::LastGameMode = GameMode::None;

bool BattleResults::WentWell() { return MatchResult == ::MatchResult::Win || (Place > 0 && Place * 2 <= PlayersOnStart) || (Score > 0 && Score == Best); }

void BattleResults::Pay(const MatchReward& earned) {
    Boost = BoosterOfKorness::KorBaff::Instance().MoreFor(earned);
    Reward = {earned.Experience + Boost.Experience, earned.Coins + Boost.Coins};
    Reward.Give();
}
