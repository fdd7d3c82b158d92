/*
 * Passes a sign-in request on to GPGManager and brings the outcome back to whoever asked last.
 * TryAuth stores the handler, and the two events subscribed to at creation, or an existing
 * sign-in, lead to EndAuth.
 */
#pragma once
#include "Engine/Engine.h"
#include "GPGManager.h"

// Signs in to the game service on behalf of a page around the game. The first one that is there stays.
class LoginRemoteManager : public Component {
public:
    static inline Ref<LoginRemoteManager> Instance;
    static constexpr const char* REMOTE_SYSTEM_NAME_KEY = "GooglePlayAcc";
    HandlerList<bool> AuthEnded;

    void TryAuth(const Handler<bool>& onEndCallback) {
        // Drops the handler of an earlier request, so only the newest one hears the result.
        AuthEnded.Clear();
        AuthEnded.Add(onEndCallback);
        // Here the handler runs before TryAuth returns.
        if (IsAuthenticated()) return EndAuth(true);
        GPGManager::SignIn();
    }
    void EndAuth(bool isOk) { AuthEnded(isOk); }
    void TrySignOut() { GPGManager::SignOut(); }
    bool IsAuthenticated() const { return GPGManager::userSigned; }
    std::string GetUserId() const { return GPGManager::GetPlayerId(); }
    std::string GetUserDisplayName() const { return GPGManager::GetPlayerName(); }

private:
    void OnCreated() override {
        // A duplicate leaves before it subscribes.
        if (Instance) return Object()->Destroy();
        Instance = this;
        GPGManager::onAchievementsLoadSuccess.Add({this, [this] { EndAuth(true); }});
        GPGManager::onSignInFail.Add({this, [this] { EndAuth(false); }});
    }

    DESCRIBE(LoginRemoteManager, (Component), (EndAuth, TrySignOut, IsAuthenticated, GetUserId, GetUserDisplayName))
};
