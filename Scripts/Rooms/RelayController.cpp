/*
 * Checks that an offline battle can be had, picks a map, records mode and map in ModeController
 * and loads the scene behind the loading screen. The calls lead into each other, from
 * PrepareOfflineGame with its checks down to StartOfflineGameOn, which can also be called directly
 * with a chosen map. Joining and creating rooms just answer with PropManager::SayLater.
 */
#include "RelayController.h"

#include "BattleController.h"
#include "LevelLoader.h"
#include "LoadingMenuController.h"
#include "Maps.h"
#include "ModeController.h"

std::string RelayController::GetRandomMap(int mode) {
    const std::vector<std::string> maps = Maps::GetMapsAvailable(mode);
    return maps.empty() ? "" : maps[size_t(Random::Between(0, int(maps.size())))];
}

void RelayController::PrepareOfflineGame(int modeNum) {
    // Offline modes have negative numbers, so zero and above are turned away.
    if (modeNum >= 0) return Log::Warning(std::to_string(modeNum) + " is not offline mode!");
    if (!BattleController::HasMatch(GameMode(modeNum))) return PropManager::SayLater();
    StartOfflineGame(modeNum);
}
void RelayController::StartOfflineGame(int modeNum) {
    const std::string map = GetRandomMap(modeNum);
    if (map.empty()) return Log::Error("No map has the mode " + std::to_string(modeNum));
    StartOfflineGameOn(map, modeNum);
}
void RelayController::StartOfflineGameOn(const std::string& map, int modeNum) {
    const Ref<RelayController> self = Instance();
    // A second request during the loading is dropped before it can change the mode and map of the
    // first.
    if (self->_entering.IsRunning()) return;
    ModeController::SetModeGame(modeNum);
    ModeController::CurrentMap = map;
    ModeController::IsInBattle = true;
    LoadingMenuController::Instance()->SetLoadingBetweenScenes(true, true, true);
    self->_entering = self->Start(Enter(map));
}

// The map's picture and the tip stay long enough to be read.
Routine RelayController::Enter(std::string map) {
    constexpr float readable = 1.5f;  // seconds
    const double until = Time::Real() + readable;
    LevelLoader::LoadLevel(map);
    const std::shared_ptr<SceneLoad> load = LevelLoader::CurrentLevelLoad;
    // Held back, the scene can't appear too early: one that is ready after 0.4 seconds waits until
    // 1.5, one that needs 4 seconds is released as soon as it is ready.
    load->HoldActivation(true);
    while (load->Progress() < 0.9f || Time::Real() < until) co_await NextFrame();
    load->HoldActivation(false);
}

void RelayController::JoinMap(int, const std::string&, bool) { PropManager::SayLater(); }
void RelayController::CreateRoom(const std::string&, int, const std::string&, const std::string&) { PropManager::SayLater(); }
