#pragma once
#include "GameCenterSocialServiceConnection.h"
#include "GooglePlayAchievementController.h"
#include "LeaderboardController.h"

// Achievements and tables of scores on the phones of GameCenterSocialServiceConnection. They link the player at once;
// what he has achieved says the record of his account alone.
class GameCenterAchievementController : public GooglePlayAchievementController {
public:
    GameCenterAchievementController() { GameCenterSocialServiceConnection().AutoConnect(); }
    Achievements GetAchievements(const std::string& keyGroup) override {
        Achievements all = GooglePlayAchievementController::GetAchievements(keyGroup);
        for (auto& one : all) {
            const std::string name = one->GetNativeName(), description = one->GetNativeDescription();
            const GameServices::Achievement open{one->GetNativeId(), name, description, false};
            one = std::make_shared<GooglePlayAchievement>(open);
        }
        return all;
    }
};
class GameCenterLeaderboardController : public GooglePlayLeaderboardController {};
