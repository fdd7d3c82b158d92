#pragma once
#include "Engine/Time/RunState.h"

enum class GameMode : int16_t;
struct ModeRules;

// The mode that is played, or was chosen last. Its row says all about it; what much code asks stands here too.
class ModeController {
public:
    static int ModeGame() { return _modeGame; }  // as it was chosen
    static void SetModeGame(int mode);
    static const ModeRules& Rules();
    static GameMode Mode;  // whose rules hold: a death match against bots is a death match

    static inline bool isOnline = false, isTeamMode = false, isTeamBattle = false, isCapturePoint = false;
    static inline bool isDeathMode = false, isDeathMatch = false, isArena = false, isTraining = false, isBuilderMode = false, isBattleRoyale = false;
    static inline bool showMinimapPointAfterFire = true;
    static inline bool IsInBattle = false;  // set by whoever enters or leaves a battle
    static inline std::string CurrentMap;   // of this battle, or the last one

private:
    static inline int _modeGame = 0;
    BEGINS_ANEW(Mode, isOnline, isTeamMode, isTeamBattle, isCapturePoint, isDeathMode, isDeathMatch, isArena, isTraining, isBuilderMode, isBattleRoyale,
        showMinimapPointAfterFire, IsInBattle, CurrentMap, _modeGame)
};
