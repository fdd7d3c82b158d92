#pragma once
#include "BattleResults.h"

// What a match brings, by the server's configuration: its points give experience, and that gives coins.
class RewardCalculator {
public:
    static int GetTotalExp(MatchResult result, int score);
    static int GetTotalCoins(MatchResult result, int score);
};
