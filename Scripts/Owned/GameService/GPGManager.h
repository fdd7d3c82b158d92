#pragma once
#include <memory>

#include "Engine/Events/HandlerList.h"
#include "Engine/Services/GameServices.h"

// Everything that the game has to do with the game service goes through here.
class GPGManager {
public:
    static inline HandlerList<> onSignInSuccess, onSignInFail, onAchievementsLoadSuccess;

    // As they were last loaded; only those of this game.
    static inline std::vector<GameServices::Achievement> achievements;
    static inline bool userSigned = false, initialized = false, achievementsLoaded = false;

    static void SignIn();
    static void SignOut();
    static bool IsSigningIn() { return _isSigningIn; }
    static std::string GetPlayerId() { return userSigned ? Service->PlayerId() : ""; }
    static std::string GetPlayerName() { return userSigned ? Service->PlayerName() : ""; }

    static void LoadAchievements();
    static void ReloadSoon();  // once something was unlocked
    static void AchievementsLoaded(const std::vector<GameServices::Achievement>& achievs);

    static inline std::shared_ptr<GameServices> Service;  // there from the first sign-in on

private:
    static inline bool _isSigningIn = false, _isReloading = false;
    static void OnSignedIn();
    BEGINS_ANEW(achievements, userSigned, initialized, achievementsLoaded, Service, _isSigningIn, _isReloading)
};
