/*
 * Turns a mode's number into the flags that other code reads. The public references of the class
 * are bound to the fields of `_played`, so one assignment in Play changes what all of them show.
 */
#include "ModeController.h"

#include "GameMode.h"
#include "ModeRules.h"

ModeController::Played ModeController::_played{int(GameMode::None), GameMode::None};

const ModeRules& ModeController::Rules() { return ModeRules::Of(_played.number); }

void ModeController::Play(int mode) {
    using enum GameMode;
    const ModeRules& rules = ModeRules::Of(mode);
    // Replaces the whole struct, so nothing of the mode before remains.
    _played = {
        .number = mode,
        .mode = rules.like == GameMode() ? rules.mode : rules.like,
        .isOnline = rules.isOnline,
        .isTeamMode = rules.isTeamMode,
        .isTeamBattle = rules.mode == TeamBattle,
        .isCapturePoint = rules.mode == CapturePoint,
        .isDeathMode = rules.isDeathMode,
        .isDeathMatch = rules.isDeathMatch,
        .isArena = rules.mode == Arena,
        .isTraining = rules.mode == Tutorial,
        .isBuilderMode = rules.mode == BuilderMode,
        .isBattleRoyale = rules.mode == BattleRoyale,
        .showMinimapPointAfterFire = !rules.canHide,
        .isInBattle = mode != int(None),
    };
}
