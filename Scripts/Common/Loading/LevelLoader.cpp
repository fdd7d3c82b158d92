/*
 * Starts scene loads: Begin tells OnLevelChanging first and leaves the load in CurrentLevelLoad
 * for others to watch. The garage goes through a routine of its own.
 */
#include "LevelLoader.h"

#include "Engine/Routines/LastingWork.h"

static constexpr const char* garage = "GaragePlayer";

std::shared_ptr<SceneLoad> LevelLoader::Begin(const std::string& name) {
    OnLevelChanging();
    return CurrentLevelLoad = Scenes::Load(name);
}

void LevelLoader::LoadLevel(const std::string& name) {
    if (name == garage) LastingWork::Start(LoadGarage());
    else Begin(name);
}
void LevelLoader::LoadLevel(int buildIndex) { LoadLevel(Scenes::PathOf(buildIndex)); }

// Nothing is awaited between the end of this wait and the setting of the flag, so of several
// waiting routines only one gets through.
Routine LevelLoader::LoadGarage() {
    while (_isLoading) co_await NextFrame();
    if (Scenes::PathOf(garage).empty()) {
        Log::Error("There is no scene of the garage");
        co_return;
    }
    // Whatever ends this early must not keep the next load waiting.
    const std::shared_ptr<bool> loading(&(_isLoading = true), [](bool* flag) { *flag = false; });
    const std::shared_ptr<SceneLoad> load = Begin(garage);
    load->HoldActivation(true);
    while (load->Progress() < 0.9f) co_await NextFrame();
    // The flag stays set until the load is done, not just until here.
    load->HoldActivation(false);
    while (!load->IsDone()) co_await NextFrame();
}
