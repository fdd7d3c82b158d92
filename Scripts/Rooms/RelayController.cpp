#include "RelayController.h"

#include "LevelLoader.h"
#include "LoadingMenuController.h"
#include "Maps.h"
#include "ModeController.h"

std::string RelayController::GetRandomMap(int mode) {
    const std::vector<std::string> maps = Maps::GetMapsAvailable(mode);
    return maps.empty() ? "" : maps[size_t(Random::Between(0, int(maps.size())))];
}

void RelayController::StartOfflineGame(int modeNum) {
    const std::string map = GetRandomMap(modeNum);
    if (map.empty()) return Log::Error("No map has the mode " + std::to_string(modeNum));
    StartOfflineGameOn(map, modeNum);
}
void RelayController::StartOfflineGameOn(const std::string& map, int modeNum) {
    ModeController::SetModeGame(modeNum);
    ModeController::IsInBattle = true;
    LoadingMenuController::Instance()->SetLoadingBetweenScenes(true, true, true);
    LevelLoader::LoadLevel(map);
}
