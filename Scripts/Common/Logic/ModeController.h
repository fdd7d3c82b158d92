#pragma once
#include <string>

#include "Engine/Time/RunState.h"

enum class GameMode : int16_t;
struct ModeRules;

// The mode that is played; none outside of a battle. Its row says all about it; what much code asks stands here too. It
// is all to be read: only Battle changes it.
class ModeController {
    struct Played {
        int number;
        GameMode mode;
        bool isOnline = false, isTeamMode = false, isTeamBattle = false, isCapturePoint = false;
        bool isDeathMode = false, isDeathMatch = false, isArena = false, isTraining = false;
        bool isBuilderMode = false, isBattleRoyale = false;
        bool showMinimapPointAfterFire = true, isInBattle = false;
    };
    static Played _played;
    static inline std::string _map;

public:
    static int ModeGame() { return _played.number; }
    static const ModeRules& Rules();
    static inline const GameMode& Mode = _played.mode;  // whose rules hold: a death match against bots is a death match

    static inline const bool& isOnline = _played.isOnline;
    static inline const bool& isTeamMode = _played.isTeamMode;
    static inline const bool& isTeamBattle = _played.isTeamBattle;
    static inline const bool& isCapturePoint = _played.isCapturePoint;
    static inline const bool& isDeathMode = _played.isDeathMode;
    static inline const bool& isDeathMatch = _played.isDeathMatch;
    static inline const bool& isArena = _played.isArena;
    static inline const bool& isTraining = _played.isTraining;
    static inline const bool& isBuilderMode = _played.isBuilderMode;
    static inline const bool& isBattleRoyale = _played.isBattleRoyale;
    static inline const bool& showMinimapPointAfterFire = _played.showMinimapPointAfterFire;
    static inline const bool& IsInBattle = _played.isInBattle;
    static inline const std::string& CurrentMap = _map;  // of this battle, or the last one

private:
    friend class Battle;
    static void Play(int mode);
    BEGINS_ANEW(_played, _map)
};
