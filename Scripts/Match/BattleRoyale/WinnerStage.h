#pragma once
#include "MatchReward.h"

// What a battle royale brings: coins by the share of players that one has outlived, and experience with them.
struct WinnerStage {
    float percent = 0;  // from which on
    int reward = 0;     // coins

    static MatchReward RewardFor(int place, int players);  // of so many who began; whoever was alone gets nothing

    DESCRIBE(WinnerStage, (), (percent, reward))
};
