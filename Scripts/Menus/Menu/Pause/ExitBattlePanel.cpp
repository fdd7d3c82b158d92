/*
 * Leads out of a battle, with a reminder about ads in between where one is due. ExitBattle ends
 * the pause, reports the leaving, closes an online match as lost and loads the garage after the
 * ads.
 */
#include "ExitBattlePanel.h"

#include "AfterMatchAdsController.h"
#include "BattleController.h"
#include "Events.h"
#include "GameMode.h"
#include "LevelLoader.h"
#include "LoadingMenuController.h"
#include "MenuType.h"
#include "ModeController.h"
#include "PanelAdsReminder.h"
#include "PauseController.h"
#include "RatingController.h"
#include "RelayController.h"

void ExitBattlePanel::ExitBattle() {
    if (!ModeController::IsInBattle) return;
    // Cleared before anything else, so that a call from one of the steps below returns at once.
    ModeController::IsInBattle = false;
    if (PauseController::Instance) PauseController::Instance->UnPause();
    Events::BattleLeft();
    if (ModeController::isOnline) {
        RatingController::Instance().FinishRatingBattle(MatchResult::Lose);
        RelayController::DisconnectFromRelay();
    }
    ModeController::SetModeGame(int(GameMode::None));
    AfterMatchAdsController::Show([] {
        LoadingMenuController::Instance()->SetLoadingInOneScene(true);
        LevelLoader::LoadLevel("GaragePlayer");
    });
}

void ExitBattlePanel::OnQuitBattle() {
    // The reminder comes only online and after the battle has ended; in all other cases he leaves
    // directly.
    if (!ModeController::isOnline || BattleController::IsBattleActive() || !AfterMatchAdsController::ShowAdsReminder()) return ExitBattle();
    MenuEvents::OpenMenuEvent(MenuType::AdsReminder, {PanelAdsReminder::CloseAction::QUIT});
    Close();
}
