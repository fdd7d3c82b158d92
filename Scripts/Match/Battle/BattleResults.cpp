#include "BattleResults.h"

#include "GameMode.h"
#include "KorBaff.h"

GameMode BattleResults::LastGameMode = GameMode::None;

void BattleResults::Pay(const MatchReward& earned) {
    Boost = BoosterOfKorness::KorBaff::Instance().MoreFor(earned);
    Reward = {earned.Experience + Boost.Experience, earned.Coins + Boost.Coins};
    Reward.Give();
}
