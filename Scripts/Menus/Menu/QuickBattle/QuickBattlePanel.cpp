/*
 * Starts a game mode from a single click. Arena, bot deathmatch and practice go offline through
 * RelayController, capture point and battle royale join a map if there is a match for them, and
 * building switches the main screen over.
 */
#include "QuickBattlePanel.h"

#include "BattleController.h"
#include "GameMode.h"
#include "MainScreenController.h"
#include "MenuController.h"
#include "MenuType.h"
#include "ModeController.h"
#include "ModeRestrictController.h"
#include "RelayController.h"
#include "UserData.h"

void QuickBattlePanel::OnShow() {
    // Compared anew at each showing, so a level gained in the meantime counts. The object may be
    // absent.
    if (craftTutorialStarter) craftTutorialStarter->SetActive(UserData::Level >= ModeRestrictController::GetMinimumLevelForMode(int(GameMode::BuilderMode)));
}

void QuickBattlePanel::OnArenaClick() { RelayController::PrepareOfflineGame(int(GameMode::Arena)); }
void QuickBattlePanel::OnBotDeathmatchClick() { RelayController::PrepareOfflineGame(int(GameMode::BotDeathMatch)); }
static void Join(GameMode mode) {
    if (BattleController::HasMatch(mode)) RelayController::JoinMap(int(mode), false);
    else PropManager::SayLater();
}
void QuickBattlePanel::OnCapturePointClick() { Join(GameMode::CapturePoint); }
void QuickBattlePanel::OnBattleRoyaleClick() { Join(GameMode::BattleRoyale); }
void QuickBattlePanel::ShowSelectMissions() { MenuEvents::OpenMenuEvent(MenuType::SelectMissionAdventure); }
void QuickBattlePanel::OnPracticeClick() { RelayController::StartOfflineGame(int(GameMode::Tutorial)); }

void QuickBattlePanel::OnBuildingClick() {
    // Refused before anything has changed, so the menus stay open behind the message.
    if (!MainScreenController::CanBuild()) return PropManager::SayLater();
    MainScreenController::SwitchToCraft();
    MenuController::Instance->CloseAll();
    if (craftTutorialStarter) craftTutorialStarter->SetActive(false);
}
