#pragma once
#include <map>
#include <memory>
#include <optional>
#include <string>

#include "Engine/Events/HandlerList.h"

enum class LeaderboardType { TeamBattle, DeathMatch, Arena, Challenge };

// A table of scores at the game service.
struct Leaderboard {
    std::string id;
    LeaderboardType type;

    int prefCounter() const;  // the player's own score
};

// Sends the player's scores to the tables of the game service: all of them when he signs in, and later each that grows.
class LeaderboardController : public Referable {
public:
    static inline std::shared_ptr<LeaderboardController> instance;
    static void Initialize();  // with the program

    virtual ~LeaderboardController() = default;
    virtual void CreateLeaderboards() = 0;
    virtual void SendScore(const Leaderboard& leaderboard) = 0;

    static std::optional<Leaderboard> GetLeaderboard(LeaderboardType type);  // none before the first sign-in
    static void UpdateLeaderboard(LeaderboardType type);                     // sends what the table doesn't know yet

protected:
    static inline std::optional<Leaderboard> teamBattleLeaderboard, deathmatchLeaderboard, arenaLeaderboard;
    static inline std::map<LeaderboardType, int> _sent;
    static void UpdateAll();
    BEGINS_ANEW(instance, teamBattleLeaderboard, deathmatchLeaderboard, arenaLeaderboard, _sent)
};

// By way of the GPGManager.
class GooglePlayLeaderboardController : public LeaderboardController {
public:
    GooglePlayLeaderboardController();
    void CreateLeaderboards() override;
    void SendScore(const Leaderboard& leaderboard) override;

private:
    void OnSignedIn();
};
