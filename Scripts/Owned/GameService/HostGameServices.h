#pragma once
#include "Dal/DAL/Api/Replies.h"
#include "Engine/Services/GameServices.h"

// The game service here: the host that keeps the player's account
// also keeps this. Who the player is says his sign-in there.
// --set GameServicesOpen=0: nobody can sign in.
class HostGameServices : public GameServices {
public:
    void Configure() override {}
    void SignIn(const std::function<void(bool)>& answer) override;
    void SignOut() override {
        _id.clear();
        _name.clear();
    }
    std::string PlayerId() const override { return _id; }
    std::string PlayerName() const override { return _name; }
    void LoadAchievements(const Achievements& answer) override;
    void Unlock(const std::string& achievement) override;
    void SendScore(const std::string& table, int points, const std::function<void(bool)>& hasArrived) override;
    void LoadScores(const std::string& table, const Scores& answer) override;

private:
    std::string _id, _name;
    DAL::Reply<DAL::Response> _sent;  // the last score
};
