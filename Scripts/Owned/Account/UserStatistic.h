#pragma once
#include "Engine/Routines/Routine.h"
#include "ModeController.h"
#include "ServerCopy.h"

// How often the player has won, and more of that kind.
class UserStatistic {
public:
    static inline int DeathmatchWins = 0, TeamBattleWins = 0, KillCounter = 0, MaxScoreArena = 0, Wins = 0;

    static int GetValueByGameMode(GameMode gameMode);  // 0 for modes that are not counted
    static void SetValueByGameMode(int value, GameMode gameMode);
    static Routine LoadData();
    static void SaveData();
    static void IncCommonWins() { Wins++, SaveData(); }

private:
    static int* CounterOf(GameMode gameMode);
    static ServerCopy _copy;
    BEGINS_ANEW(DeathmatchWins, TeamBattleWins, KillCounter, MaxScoreArena, Wins)
};
