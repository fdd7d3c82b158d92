#pragma once
#include "Engine/Routines/Routine.h"
#include "ModeController.h"
#include "ServerCopy.h"

// How often the player has won, and more of that kind. It hears of his deeds by itself.
class UserStatistic {
public:
    static inline int DeathmatchWins = 0, TeamBattleWins = 0, KillCounter = 0, MaxScoreArena = 0, Wins = 0;

    // What is counted before all is loaded comes on top of it.
    static void AddKill();
    static void AddMatch(GameMode gameMode, bool hasWon, int score);

    // The best score in the arena, elsewhere the victories; 0 for modes that are not counted.
    static int GetValueByGameMode(GameMode gameMode);
    static void SetValueByGameMode(int value, GameMode gameMode);
    static Routine LoadData();
    static void SaveData();
    static inline HandlerList<> onSaved;  // something has changed
    static void SaveChanges() {
        if (_isUnsaved) SaveData();
    }

private:
    static inline bool _isUnsaved = false;

    static int* CounterOf(GameMode gameMode);
    static void Set(int& counter, int value);
    static Routine SaveLater();
    static ServerCopy _copy;
    BEGINS_ANEW(DeathmatchWins, TeamBattleWins, KillCounter, MaxScoreArena, Wins, _isUnsaved)
};
