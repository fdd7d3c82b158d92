#include "ModeController.h"

#include <algorithm>

#include "GameMode.h"

GameMode ModeController::Mode = GameMode::None;

void ModeController::SetModeGame(int mode) {
    using enum GameMode;
    _modeGame = mode;
    Mode = GameMode(mode);
    if (!std::ranges::count(MembersOf(Mode), mode, &EnumMember::value)) Mode = None;

    isTeamBattle = Mode == TeamBattle;
    isCapturePoint = Mode == CapturePoint;
    isTeamMode = isTeamBattle || isCapturePoint;
    isBattleRoyale = Mode == BattleRoyale;
    isOnline = isTeamMode || isBattleRoyale || Mode == DeathMatch;
    isDeathMatch = Mode == DeathMatch || Mode == BotDeathMatch || Mode == BuilderMode;
    isDeathMode = isDeathMatch || isBattleRoyale || Mode == Tutorial;
    isArena = Mode == Arena;
    isTraining = Mode == Tutorial;
    isBuilderMode = Mode == BuilderMode;
    showMinimapPointAfterFire = !isBattleRoyale;
    if (Mode == BotDeathMatch) Mode = DeathMatch;
}
