#include "ExitBattlePanel.h"

#include "AfterMatchAdsController.h"
#include "AnalyticsManager.h"
#include "Battle.h"
#include "BattleController.h"
#include "Engine/Data/Localization.h"
#include "MenuType.h"
#include "ModeController.h"
#include "ModeRules.h"
#include "PanelAdsReminder.h"

void ExitBattlePanel::ExitBattle() { Battle::Leave(); }

void ExitBattlePanel::OnShow() {
    if (ModeController::Rules().leavingEnds) _whatItMeans->SetText(Localization::Text("leave.text.paid"));
    if (ModeController::Rules().isFriendly) _whatItMeans->SetText(Localization::Text("leave.text.friendly"));
}

// Where leaving ends the match the result comes first, and from there one goes home.
void ExitBattlePanel::OnQuitBattle() {
    const bool isFighting = BattleController::IsBattleActive();
    if (isFighting && ModeController::Rules().leavingEnds)
        return BattleController::GetController()->ForceCompleteMatch();
    AnalyticsManager::EventFirstMatches("BattleExit");
    if (!ModeController::isOnline || isFighting || !AfterMatchAdsController::ShowAdsReminder()) return ExitBattle();
    MenuEvents::OpenMenuEvent(MenuType::AdsReminder, {PanelAdsReminder::CloseAction::QUIT});
    Close();
}
