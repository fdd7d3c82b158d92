/*
 * Turns the clicks of the battle menu into starts. Two modes are prepared as offline games and two
 * are joined as maps, all by their number; practice loads its level directly, and building changes
 * the main screen instead of loading anything here.
 */
#include "QuickBattlePanel.h"

#include "LevelLoader.h"
#include "MainScreenController.h"
#include "MenuController.h"
#include "ModeController.h"
#include "ModeRestrictController.h"
#include "RelayController.h"
#include "UserData.h"

void QuickBattlePanel::OnShow() {
    // Reaching the minimum level exactly is enough. This is decided anew at each showing, so
    // hiding the starter in OnBuildingClick lasts until then.
    if (craftTutorialStarter) craftTutorialStarter->SetActive(UserData::Level >= ModeRestrictController::GetMinimumLevelForMode(int(GameMode::BuilderMode)));
}

void QuickBattlePanel::OnArenaClick() { RelayController::PrepareOfflineGame(int(GameMode::Arena)); }
void QuickBattlePanel::OnBotDeathmatchClick() { RelayController::PrepareOfflineGame(int(GameMode::BotDeathMatch)); }
void QuickBattlePanel::OnCapturePointClick() { RelayController::JoinMap(int(GameMode::CapturePoint), false); }
void QuickBattlePanel::OnBattleRoyaleClick() { RelayController::JoinMap(int(GameMode::BattleRoyale), false); }
void QuickBattlePanel::ShowSelectMissions() { MenuEvents::OpenMenuEvent(MenuType::SelectMissionAdventure); }
void QuickBattlePanel::OnPracticeClick() { LevelLoader::LoadLevel("Playground"); }

void QuickBattlePanel::OnBuildingClick() {
    // When he can't build, nothing is switched and the menus stay open.
    if (!MainScreenController::CanBuild()) return PropManager::SayLater();
    MainScreenController::SwitchToCraft();
    MenuController::Instance->CloseAll();
    if (craftTutorialStarter) craftTutorialStarter->SetActive(false);
}
