#include "WinnerStage.h"

#include <algorithm>

#include "ConfigurationValues.h"
#include "Engine/Data/Json.h"
#include "Engine/Log/Log.h"
#include "Engine/Maths/Numbers.h"

static int ExperienceFor(float percent) {
    constexpr std::pair<float, int> steps[] = {{100, 24}, {87, 10}, {80, 6}, {50, 4}, {25, 2}};
    const auto reached = std::ranges::find_if(steps, [&](const auto& step) { return percent >= step.first; });
    return reached == std::end(steps) ? 0 : reached->second;
}

// The victory has a stage of its own. Everybody else gets the last one in the list that he reaches.
MatchReward WinnerStage::RewardFor(int place, int players) {
    if (players < 2) return {};
    std::vector<WinnerStage> stages;
    std::string mistake;
    if (!Json::Read(ConfigurationValues::GetConfigurationString("BattleRoyaleWinners"), stages, &mistake))
        Log::Error("Nobody is paid for his place: " + mistake);
    // As exactly as a stage says it.
    const float outlived = Round(10000 * float(players - place + 1) / float(players)) / 100;
    if (place == 1) std::erase_if(stages, [](const WinnerStage& stage) { return stage.percent != 100; });
    else std::erase_if(stages, [&](const WinnerStage& stage) { return stage.percent > outlived; });
    if (stages.empty()) return {};
    const WinnerStage& reached = place == 1 ? stages.front() : stages.back();
    return reached.reward > 0 ? MatchReward{ExperienceFor(reached.percent), reached.reward} : MatchReward();
}
