#include "ModeController.h"

#include "GameMode.h"
#include "ModeRules.h"

GameMode ModeController::Mode = GameMode::None;

const ModeRules& ModeController::Rules() { return ModeRules::Of(_modeGame); }

void ModeController::SetModeGame(int mode) {
    using enum GameMode;
    _modeGame = mode;
    const ModeRules& rules = Rules();
    Mode = rules.like == GameMode() ? rules.mode : rules.like;
    isOnline = rules.isOnline;
    isTeamMode = rules.isTeamMode;
    isDeathMode = rules.isDeathMode;
    isDeathMatch = rules.isDeathMatch;
    showMinimapPointAfterFire = !rules.canHide;

    isTeamBattle = rules.mode == TeamBattle;
    isCapturePoint = rules.mode == CapturePoint;
    isArena = rules.mode == Arena;
    isTraining = rules.mode == Tutorial;
    isBuilderMode = rules.mode == BuilderMode;
    isBattleRoyale = rules.mode == BattleRoyale;
}
