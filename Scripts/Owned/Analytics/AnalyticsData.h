#pragma once
#include "Dal/Marrow/Legacy/Progress.h"
#include "Engine/Routines/Routine.h"
#include "Engine/Time/RunState.h"
#include "MatchResult.h"

class ServerCopy;

// How often the player has won and lost against others, in all and on his level,
// and how often in a row: for those who make the game. The server keeps it.
class AnalyticsData {
public:
    static inline Marrow::Legacy::Statistics::WinRate winRate;
    static inline Marrow::Legacy::Statistics::Streak winStreak{.Result = int(MatchResult::Win)};

    static ServerCopy Copy;
    static Routine Load();
    // --- Only once it is loaded
    static void Save();
    static void ResetOnLevel();

    static int GetMatchCount() { return winRate.WinTotal + winRate.LoseTotal; }
    // Wins for each loss; endless, or no number, for whoever has never lost.
    static double GetTotal() { return double(winRate.WinTotal) / winRate.LoseTotal; }
    static double GetOnLevel() { return double(winRate.WinOnLevel) / winRate.LoseOnLevel; }

    // A row of wins or losses that a match has ended. One alone makes no row: then it has no event.
    struct EndedStreak {
        std::string event;
        int count = 0, length = 0;  // how many there were so far, with this one
    };
    static EndedStreak AddMatch(MatchResult result);
    static EndedStreak GetNewStreak(MatchResult newResult);

private:
    BEGINS_ANEW(winRate, winStreak)
};
