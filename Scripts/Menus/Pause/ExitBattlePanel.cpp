#include "ExitBattlePanel.h"

#include "AfterMatchAdsController.h"
#include "AnalyticsManager.h"
#include "BattleController.h"
#include "Engine/Data/Localization.h"
#include "Events.h"
#include "GameMode.h"
#include "LevelLoader.h"
#include "LoadingMenuController.h"
#include "MenuType.h"
#include "ModeController.h"
#include "ModeRules.h"
#include "PanelAdsReminder.h"
#include "PauseController.h"
#include "RatingController.h"
#include "RelayController.h"

void ExitBattlePanel::ExitBattle() {
    if (!ModeController::IsInBattle) return;
    ModeController::IsInBattle = false;
    if (PauseController::Instance) PauseController::Instance->UnPause();
    Events::BattleLeft();
    if (ModeController::isOnline) {
        RatingController::Instance().FinishRatingBattle(MatchResult::Lose);
        RelayController::DisconnectFromRelay("the player has left the battle");
    }
    ModeController::SetModeGame(int(GameMode::None));
    AfterMatchAdsController::Show([] {
        LoadingMenuController::Instance()->SetLoadingInOneScene(true);
        LevelLoader::LoadLevel("GaragePlayer");
    });
}

void ExitBattlePanel::OnShow() {
    if (ModeController::Rules().leavingEnds) _whatItMeans->SetText(Localization::Text("leave.text.paid"));
    if (ModeController::Rules().isFriendly) _whatItMeans->SetText(Localization::Text("leave.text.friendly"));
}

// Where leaving ends the match the result comes first, and from there one goes home.
void ExitBattlePanel::OnQuitBattle() {
    AnalyticsManager::EventFirstMatches("BattleExit");
    if (ModeController::Rules().leavingEnds && BattleController::IsBattleActive()) {
        if (PauseController::Instance) PauseController::Instance->UnPause();
        return BattleController::GetController()->ForceCompleteMatch();
    }
    if (!ModeController::isOnline || BattleController::IsBattleActive() || !AfterMatchAdsController::ShowAdsReminder()) return ExitBattle();
    MenuEvents::OpenMenuEvent(MenuType::AdsReminder, {PanelAdsReminder::CloseAction::QUIT});
    Close();
}
