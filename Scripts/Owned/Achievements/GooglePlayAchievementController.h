/*
 * Ties the achievement groups to the game service. The controller builds new objects after each
 * load, and each object joins its copy of the service's data with the account's record.
 */
#pragma once
#include "AchievementController.h"
#include "Engine/Services/GameServices.h"

// The achievements as the game service has them: see GPGManager.
class GooglePlayAchievementController : public AchievementController {
public:
    GooglePlayAchievementController();
    void ResetNative() override {}
    Achievements GetAchievements(const std::string& keyGroup) override;

private:
    void OnLoaded();
};

class GooglePlayAchievement : public Achievement {
public:
    explicit GooglePlayAchievement(GameServices::Achievement native) : achievementNative(std::move(native)) {}
    bool isUnlocked() const override;
    bool ProgressAchievement() override;
    std::string GetNativeId() const override { return achievementNative.id; }
    std::string GetNativeName() const override { return achievementNative.title; }
    std::string GetNativeDescription() const override { return achievementNative.description; }

private:
    // A copy from the time of loading: after an unlock its isCompleted stays false until the next
    // load, and isUnlocked answers from the record meanwhile.
    GameServices::Achievement achievementNative;
};
