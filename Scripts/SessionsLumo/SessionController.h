#pragma once
#include "SingletonComponent.h"

// Keeps the player signed in with the session server for as long as the game runs, and does what that says:
// shows short messages, and sends the player away.
class SessionController : public SingletonComponent<SessionController>, public AppNotices {
public:
    SessionController() { Persistent = true; }

    void Init();  // after the login
    static void StartService();
    static void StopService();
    bool IsInitialized() const { return _isInitialized; }

private:
    bool _isInitialized = false, _pauseCheckEnabled = false;

    void Subscribe();
    void OnPause(bool paused) override;
    void OnQuit() override { StopService(); }

    DESCRIBE(SessionController, (SingletonComponent<SessionController>), (IsInitialized))
};
