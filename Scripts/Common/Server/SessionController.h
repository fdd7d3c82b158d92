#pragma once
#include "SingletonComponent.h"

// Keeps the player signed in for as long as the game runs, and does what
// the session server says: shows short messages, and sends the player away.
class SessionController : public SingletonComponent<SessionController>, public AppNotices {
public:
    SessionController() { Persistent = true; }

    static inline HandlerList<> onSentAway;  // whoever keeps him anywhere with others lets him go

    void Init();  // after the login
    static void StartService();
    static void StopService();
    bool IsInitialized() const { return _isInitialized; }

    // For when the backend no longer knows the sign-in, which was good before or never. It ends once he is signed in
    // anew; never where another game plays with his account now, or where that has ended: then this game ends, too.
    static Routine SignInAgain(bool wasGood);

private:
    bool _isInitialized = false, _pauseCheckEnabled = false, _isSentAway = false;
    std::vector<double> _signedInAgain;  // when

    void Subscribe();
    Routine ConnectAgain();
    void SendAway(const std::string& reason);
    void LoseAccount(const std::string& reason);
    void LeaveToOtherGame();
    bool IsAccountShared();
    void OnPause(bool paused) override;
    void OnQuit() override { StopService(); }

    DESCRIBE(SessionController, (SingletonComponent<SessionController>), (IsInitialized))
};
