#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

// The platform's service that keeps the achievements of a player and tables of scores. Each platform has one of its
// own, and so the game brings the one that it runs with. All answers come on the main loop, in a later frame.
class GameServices {
public:
    struct Achievement {
        std::string id, title, description;  // the texts in the player's language
        bool isCompleted = false;
    };
    struct Score {
        int place = 0;
        std::string player;
        int points = 0;
        bool isOwn = false;
    };
    using Achievements = std::function<void(const std::vector<Achievement>&)>;
    // The best first; nothing when the service is away.
    using Scores = std::function<void(const std::optional<std::vector<Score>>&)>;

    virtual ~GameServices() = default;
    virtual void Configure() = 0;  // once, before all else
    virtual void SignIn(const std::function<void(bool)>& answer) = 0;
    virtual void SignOut() = 0;
    virtual std::string PlayerId() const = 0;  // of who is signed in
    virtual std::string PlayerName() const = 0;
    virtual void LoadAchievements(const Achievements& answer) = 0;  // tries until it has them, or he is signed out
    virtual void Unlock(const std::string& achievement) = 0;
    virtual void SendScore(const std::string& table, int points, const std::function<void(bool)>& hasArrived) = 0;
    virtual void LoadScores(const std::string& table, const Scores& answer) = 0;
};
