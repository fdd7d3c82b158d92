/*
 * Leads sign-in and the loading of achievements through one GameServices object, and keeps the
 * outcome in static fields that all callers share. SignIn sets the service up once; its answer
 * leads to OnSignedIn, which starts the loading before it tells onSignInSuccess, so those
 * listeners can't count on a filled list. They have to wait for onAchievementsLoadSuccess.
 */
#include "GPGManager.h"

#include <algorithm>

#include "Dal/Marrow/Common/GameService.h"
#include "DateManager.h"
#include "DebugKD.h"
#include "HostGameServices.h"

static void Say(const std::string& what) { DebugKD::Log(DebugKD::Type::GOOGLE_PLAY, "GOOGLE PLAY GAMES: " + what); }

void GPGManager::SignIn() {
    // The exchange also marks the sign-in as begun, so a second call during it does nothing.
    if (userSigned || std::exchange(_isSigningIn, true)) return;
    if (!std::exchange(initialized, true)) {
        // A Service that was set beforehand is kept.
        if (!Service) Service = std::make_shared<HostGameServices>();
        Service->Configure();
        Say("config builded...");
        Say("Initialized");
    }
    Say("Prepare for sign in...");
    Service->SignIn([](bool succeeded) {
        if (!std::exchange(_isSigningIn, false)) return;  // he has thought better of it
        if (succeeded) return OnSignedIn();
        Say("User sign in failed!");
        onSignInFail();
    });
}
void GPGManager::OnSignedIn() {
    userSigned = true;
    Say("User sucefully signed");
    LoadAchievements();
    onSignInSuccess();
}
void GPGManager::SignOut() {
    // Cleared before the early return, so that signing out also drops a sign-in still under way:
    // its answer finds the flag false.
    _isSigningIn = false;
    if (!std::exchange(userSigned, false)) return;
    Service->SignOut();
    achievementsLoaded = false;
}

void GPGManager::LoadAchievements() {
    achievementsLoaded = false;
    achievements.clear();
    Say("Loading achievements list...");
    Service->LoadAchievements(&AchievementsLoaded);
}
void GPGManager::ReloadSoon() {
    // Several unlocks in quick succession share one reload. The flag falls before the loading
    // starts, so a later unlock can ask for another.
    if (std::exchange(_isReloading, true)) return;
    DateManager::Instance()->SetTimeCounter(1, [] {
        _isReloading = false;
        if (userSigned) LoadAchievements();
    });
}
void GPGManager::AchievementsLoaded(const std::vector<GameServices::Achievement>& achievs) {
    const auto& own = Marrow::Common::GameService::Achievements;
    achievements.clear();
    const auto isOwn = [&](const auto& one) { return std::ranges::find(own, one.id) != std::end(own); };
    std::ranges::copy_if(achievs, std::back_inserter(achievements), isOwn);
    Say("Done loading achievements. Loaded count: " + std::to_string(achievements.size()));
    // Set before the listeners are called, so they find both the flag and the list ready.
    achievementsLoaded = true;
    onAchievementsLoadSuccess();
}
