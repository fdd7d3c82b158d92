/*
 * Turns a score into experience and coins, with coefficients and bounds that the configuration
 * holds for each mode and result. Coins come from the experience after it was bounded, so changing
 * those bounds moves the coins too.
 */
#include "RewardCalculator.h"

#include <cmath>

#include "PropManager.h"

// A win in mode 3 makes "MinExp3Win"; Leave has no ending and makes "MinExp3".
static std::string Key(const char* name, MatchResult result) {
    const std::string mode = std::to_string(int(BattleResults::LastGameMode));
    switch (result) {
        case MatchResult::Win: return name + mode + "Win";
        case MatchResult::Lose: return name + mode + "Lose";
        case MatchResult::Draw: return name + mode + "Standoff";
        default: return name + mode;
    }
}
// Rounds up, so 101 points by 10 give 11; a divisor of 0 or less leaves the points as they are.
static int Divided(int points, float by) { return by > 0 ? ToWhole(std::ceil(float(points) / by)) : points; }

int RewardCalculator::GetTotalExp(MatchResult result, int score) {
    const std::string least = Key("MinExp", result);
    const int lowest = PropManager::GetConfigIntByPlatform(PropManager::HasConfigurationStringByPlatform(least) ? least : Key("MinExp", MatchResult::Leave));
    const int earned = Divided(score, PropManager::GetConfigFloat(Key("RewardCoefExp", result)));
    // The lower bound is applied last and wins if it exceeds the upper one.
    return std::max(lowest, std::min(earned, PropManager::GetConfigIntByPlatform(Key("MaxExp", result))));
}
int RewardCalculator::GetTotalCoins(MatchResult result, int score) {
    const int earned = Divided(GetTotalExp(result, score), PropManager::GetConfigFloat(Key("RewardCoefCoins", result)));
    return std::max(earned, PropManager::GetConfigIntByPlatform(Key("MinCoins", MatchResult::Leave)));
}
