/*
 * Leaves a running battle: the battle flag falls, the pause is lifted, the abandoned match is
 * announced and the mode reset, and then the garage is loaded.
 */
#include "ExitBattlePanel.h"

#include "Events.h"
#include "LevelLoader.h"
#include "LoadingMenuController.h"
#include "ModeController.h"
#include "PauseController.h"

void ExitBattlePanel::ExitBattle() {
    if (!ModeController::IsInBattle) return;
    // Cleared before the rest, so a second call returns at once.
    ModeController::IsInBattle = false;
    if (PauseController::Instance) PauseController::Instance->UnPause();
    Events::MatchAbandoned();
    ModeController::SetModeGame(int(GameMode::None));
    LoadingMenuController::Instance()->SetLoadingInOneScene(true, false, {});
    LevelLoader::LoadLevel("GaragePlayer");
}
