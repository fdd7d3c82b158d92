/*
 * Tells the player, anew in each frame, what leaving the battle would mean, and carries it out. A
 * running match that ends by leaving is completed by its controller; in other cases he leaves
 * through Battle::Leave or is led to the ads reminder first.
 */
#include "ExitBattlePanel.h"

#include "AfterMatchAdsController.h"
#include "AnalyticsManager.h"
#include "Battle.h"
#include "BattleController.h"
#include "Engine/Data/Localization.h"
#include "Engine/Rooms/Relay.h"
#include "MenuType.h"
#include "ModeController.h"
#include "ModeRules.h"
#include "PanelAdsReminder.h"

void ExitBattlePanel::ExitBattle() { Battle::Leave(); }

static const char* WhatItMeans() {
    const Ref<BaseMatchController> match = BattleController::GetController();
    // The order decides: a match already decided comes before the rules, and friendly rules before
    // leavingEnds. So the last player in a friendly room reads leave.text.last even where leaving
    // ends the match.
    if (match && match->IsDecided()) return "leave.text.over";
    const bool isLast = Relay::Room() && Relay::OtherPlayers().empty();
    if (ModeController::Rules().isFriendly) return isLast ? "leave.text.last" : "leave.text.friendly";
    return ModeController::Rules().leavingEnds ? "leave.text.paid" : "leave.text";
}
// The player may die behind this window.
void ExitBattlePanel::OnFrame() { _whatItMeans->SetText(Localization::Text(WhatItMeans())); }

// Where leaving ends the match the result comes first, and from there one goes home.
void ExitBattlePanel::OnQuitBattle() {
    const bool isFighting = BattleController::IsBattleActive();
    if (isFighting && ModeController::Rules().leavingEnds)
        return BattleController::GetController()->ForceCompleteMatch();
    AnalyticsManager::EventFirstMatches("BattleExit");
    // The tests stop at the first that holds, so the reminder is tried only online and after the
    // fighting.
    if (!ModeController::isOnline || isFighting || !AfterMatchAdsController::ShowAdsReminder()) return ExitBattle();
    MenuEvents::OpenMenuEvent(MenuType::AdsReminder, {PanelAdsReminder::CloseAction::QUIT});
    Close();
}
