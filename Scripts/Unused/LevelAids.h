#pragma once
#include "Engine/Data/Json.h"
#include "LevelController.h"
#include "PromoDailyGifts.h"
#include "TestParams.h"

// For developers who try out other levels, or other gifts of the day, than those of the configuration.
class LevelAids {
public:
    // Until the game ends, and only in games for developers.
    static void ChangeLevelData(int level, int exp, int coins, int gems) {
        if (!TestParams::IsDevelopment) return;
        std::vector<LevelData> all;
        for (int one = 1; const LevelData* const data = LevelController::Find(one); one++)
            all.push_back(one == level ? LevelData{level, exp, coins, gems} : *data);
        LevelController::Load(Json::Write(all));
    }
    // A table to begin with.
    static std::string CreateData() { return Json::Write(std::vector<LevelData>(15, {1, 2, 3, 4})); }

    // As the configuration wants them.
    static std::string GeneratePrizesJson(const std::vector<PromoDailyGifts::DailyPrize>& newPrizes) {
        return Json::Write(newPrizes);
    }
};
