#pragma once
#include "MatchResult.h"
#include "MatchReward.h"
#include "ModeController.h"
#include "VirtualPlayer.h"

// How the last match ended, for whoever shows it in the scene behind.
class BattleResults {
public:
    static GameMode LastGameMode;  // none: no match has ended yet
    static inline ::MatchResult MatchResult = ::MatchResult::Leave;
    static inline std::string Map;
    static inline int TotalExp = 0, Kills = 0, Wave = 0, Score = 0;     // the last two count in the arena
    static inline int Best = 0;                                         // his highest score so far, this one among them
    static inline bool IsRecord = false;                                // there was one before, and this one is higher
    static inline int Place = 0, PlayersOnStart = 0;                    // in a battle royale
    static inline int Built = 0, Mined = 0;                             // there: blocks, and things that were broken
    static inline MatchReward Reward;                                   // the player has it already
    static inline MatchReward Boost;                                    // how much of that the booster has added
    static inline std::vector<std::shared_ptr<VirtualPlayer>> Players;  // who took part, the best first
    BEGINS_ANEW(LastGameMode, MatchResult, Map, TotalExp, Kills, Wave, Score, Best, IsRecord, Place, PlayersOnStart,
        Built, Mined, Reward, Boost, Players)

    // Takes all that the player has earned so far. Of that and what the booster adds he gets what he hasn't had yet.
    static void Pay(const MatchReward& earned);
    static bool WentWell();  // he has won it, was in the better half, or has reached his best score
};
