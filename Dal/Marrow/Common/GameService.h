#pragma once
#include <string>

#include "Engine/Describe/Describe.h"

// What the game service keeps: who its players are, what they have achieved, and how good the best of them are.
namespace Marrow::Common::GameService {
    // By these names it knows them. They hold no "_": the game writes one behind them in its own record. New ones go to
    // the end of their list: what a player has reached is kept under its place there.
    inline constexpr const char* Achievements[] = {"idKill20", "idKill200", "idKill1000", "idWins5", "idWins40",
        "idWins150", "idReachLevel3", "idReachLevel7", "idReachLevel11", "idCreateSkin", "idSpend100Coins",
        "idSpend500Coins", "idSpend2000Coins"};
    inline constexpr const char* Tables[] = {"TeamBattle", "DeathMatch", "Arena"};  // of scores
    // Of each table, with that of who asks.
    inline constexpr int ShownScores = 8;

    struct Player {
        std::string Id, Name;

        DESCRIBE(Player, (), (Id, Name))
    };
    struct Achievement {
        std::string Id;
        bool IsCompleted = false;

        DESCRIBE(Achievement, (), (Id, IsCompleted))
    };
    struct Score {
        int32_t Place = 0;
        std::string Name;
        int32_t Points = 0;
        bool IsOwn = false;  // of who asks

        DESCRIBE(Score, (), (Place, Name, Points, IsOwn))
    };
}
