/*
 * Works out experience from a match's points, and coins from that experience, within limits set by
 * the configuration. Key() makes a setting's name from the mode and the result, and Has() tells
 * whether there is such a setting before a fallback is taken.
 */
#include "RewardCalculator.h"

#include <cmath>

#include "ConfigurationValues.h"
#include "Engine/Log/Log.h"
#include "ModeRules.h"
#include "ServerCopy.h"
#include "UserData.h"

// Leave adds no ending, so calling it without a result names the mode's general setting.
static std::string Key(const std::string& name, MatchResult result = MatchResult::Leave) {
    const std::string mode = ModeController::Rules().Setting(name);
    switch (result) {
        case MatchResult::Win:
            return mode + "Win";
        case MatchResult::Lose:
            return mode + "Lose";
        case MatchResult::Draw:
            return mode + "Standoff";
        default:
            return mode;
    }
}
static bool Has(const std::string& key) { return ConfigurationValues::HasConfigurationStringByPlatform(key); }

static int Divided(int points, const std::string& key) {
    const float by = ConfigurationValues::GetConfigFloat(key);
    // Rounds up, so a share that is only begun counts whole: 101 points by 50 give 3.
    if (by > 0) return ToWhole(std::ceil(float(points) / by));
    Log::Error("Nothing can be divided by the setting " + key);
    return 0;
}

// Who has no experience at all has never played a match to its end:
// that one pays in any case, where the mode has a "MinExpFirst".
static int Lowest(MatchResult result) {
    const bool isFirst = result != MatchResult::Leave && UserData::Profile.MayWrite() && !UserData::Score;
    const std::string own = Key("MinExp", result), first = Key("MinExpFirst");
    // A result without a lowest of its own takes the mode's general one.
    const int lowest = ConfigurationValues::GetConfigIntByPlatform(Has(own) ? own : Key("MinExp"));
    return isFirst && Has(first) ? std::max(lowest, ConfigurationValues::GetConfigIntByPlatform(first)) : lowest;
}

int RewardCalculator::GetTotalExp(MatchResult result, int score) {
    const std::string divisor = Key("RewardCoefExp", result);
    const int earned = Has(divisor) ? Divided(score, divisor) : score;
    const int most = ConfigurationValues::GetConfigIntByPlatform(Key("MaxExp", result));
    // The lowest is applied last and wins over the most: with 50 and 40, 45 points are cut to 40,
    // then raised to 50.
    return std::max(Lowest(result), std::min(earned, most));
}
int RewardCalculator::GetTotalCoins(MatchResult result, int score) {
    const int least = ConfigurationValues::GetConfigIntByPlatform(Key("MinCoins"));
    // Divides the experience after its limits, so even 0 points can bring coins.
    return std::max(least, Divided(GetTotalExp(result, score), Key("RewardCoefCoins", result)));
}
