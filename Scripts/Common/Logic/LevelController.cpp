/*
 * Loads the table of levels once the configuration has come, and answers from it by a level's
 * number. The table is static, so the lookups need no component at hand; before it is loaded they
 * find nothing.
 */
#include "LevelController.h"

#include "ConfigurationValues.h"
#include "Engine/Data/Json.h"
#include "Events.h"
#include "TestParams.h"

void LevelController::OnCreated() { Events::OnConfigLoaded.Add({this, &LevelController::Init}); }
void LevelController::Init() {
    if (TestParams::TestLevelUpData) Load(ConfigurationValues::GetConfigurationString("LevelsDataTest"));
    else Load(ConfigurationValues::GetConfigurationStringByPlatform("LevelsData_"));
}

void LevelController::Load(const std::string& json) {
    std::string mistake;
    if (!Json::Read(json, _levels, &mistake)) Log::Error("The table of levels can't be read: " + mistake);
}

// Searches by `lvl`, so the rows may have any order. The pointer leads into `_levels`: don't keep
// it beyond the next Load.
const LevelData* LevelController::Find(int level) {
    const auto found = std::ranges::find(_levels, level, &LevelData::lvl);
    return found == _levels.end() ? nullptr : &*found;
}
// The member pointer picks the column, so the getters below share one check for a missing level.
static int Read(int level, int LevelData::*field) {
    const LevelData* found = LevelController::Find(level);
    return found ? found->*field : 0;
}
int LevelController::GetExpByLevel(int level) { return Read(level, &LevelData::exp); }
int LevelController::GetRewardCoinsByLevel(int level) { return Read(level, &LevelData::coins); }
int LevelController::GetRewardGemsByLevel(int level) { return Read(level, &LevelData::gems); }
