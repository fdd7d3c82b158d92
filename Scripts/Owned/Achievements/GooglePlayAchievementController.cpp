/*
 * Makes achievements out of what the game service has loaded, and pays them by the record of the
 * account. A finished load reaches OnLoaded, which fills the groups through GetAchievements and
 * asks for a check; that check comes back to ProgressAchievement for each step.
 */
#include "GooglePlayAchievementController.h"

#include <algorithm>

#include "Engine/Data/Localization.h"
#include "GPGManager.h"

GooglePlayAchievementController::GooglePlayAchievementController() {
    GPGManager::onAchievementsLoadSuccess.Add({this, &GooglePlayAchievementController::OnLoaded});
}

void GooglePlayAchievementController::OnLoaded() {
    isAchievementsLoaded = true;
    // Comes before the event and the check, as both rely on filled groups.
    FillAchievementGroups();
    AchievementLoadEvent();
    CheckSoon();
}

// Where the service hasn't told of it.
static GameServices::Achievement Described(const std::string& id) {
    return {id, Localization::Text(id + "Title"), Localization::Text(id + "Description"), false};
}

// Gives one achievement for each id, in the order of the ids, because FillAchievementGroups
// assigns steps and rewards by position. Leaving out an id that the service doesn't know would
// shift the thresholds of those behind it.
AchievementController::Achievements GooglePlayAchievementController::GetAchievements(const std::string& keyGroup) {
    Achievements all;
    const auto group = std::ranges::find(GetAchievementGroups(), keyGroup, &AchievementGroup::key);
    if (group == GetAchievementGroups().end()) return all;
    for (const std::string& id : group->ids) {
        const auto native = std::ranges::find(GPGManager::achievements, id, &GameServices::Achievement::id);
        const bool isKnown = native != GPGManager::achievements.end();
        all.push_back(std::make_shared<GooglePlayAchievement>(isKnown ? *native : Described(id)));
    }
    return all;
}

bool GooglePlayAchievement::isUnlocked() const {
    return achievementNative.isCompleted || AchievementController::isPrefsAchievementUnlocked(GetNativeId());
}

// Whether the player was paid says the record alone: the service may know of it though the account refused the change.
bool GooglePlayAchievement::ProgressAchievement() {
    // Needs the group and the threshold from FillAchievementGroups. Both refusals come before
    // anything is changed, so it can be asked as often as one likes.
    if (!group->condition(requiredConditionValue)) return false;
    if (AchievementController::isPrefsAchievementUnlocked(GetNativeId())) return false;
    GPGManager::Service->Unlock(GetNativeId());
    // The mark and the gems belong in the same frame, so no wait may come between these two lines.
    AchievementController::SetProgress(GetNativeId(), true);
    GetReward();
    GPGManager::ReloadSoon();
    return true;
}
