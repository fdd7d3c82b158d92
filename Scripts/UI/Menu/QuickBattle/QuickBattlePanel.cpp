#include "QuickBattlePanel.h"

#include "LevelLoader.h"
#include "ModeController.h"
#include "RelayController.h"

void QuickBattlePanel::OnArenaClick() { RelayController::StartOfflineGame(int(GameMode::Arena)); }
void QuickBattlePanel::OnPracticeClick() { LevelLoader::LoadLevel("Playground"); }
