/*
 * Turns the number of a mode into the flags that the rest of the game asks. Each call sets them
 * all again, so nothing is left of the mode before.
 */
#include "ModeController.h"

void ModeController::SetModeGame(int mode) {
    using enum GameMode;
    _modeGame = mode;
    Mode = GameMode(mode);
    const bool known = Mode == TeamBattle || Mode == DeathMatch || Mode == CapturePoint || Mode == BattleRoyale || Mode == Tutorial || Mode == BuilderMode ||
                       Mode == HamsterInvasion || Mode == BotDeathMatch || Mode == Arena;
    if (!known) Mode = None;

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
    // This has to come last: a match against bots counts as a death match from here on, but
    // isOnline was worked out before and stays false for it.
    if (Mode == BotDeathMatch) Mode = DeathMatch;
}
