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
        for (auto& one : all)
            one = std::make_shared<GooglePlayAchievement>(GameServices::Achievement{
                one->GetNativeId(), one->GetNativeName(), one->GetNativeDescription(), false});
        return all;
    }
};
class GameCenterLeaderboardController : public GooglePlayLeaderboardController {};
