#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/Label.h"

// Watches whether the outside can be reached; for a guest that is the game of his host. When it can't for some seconds,
// the player reads why until it can again, and the session waits as long: also over a battle that he had asked for,
// when the next one of these finds the outside again.
class PingController : public Component {
public:
    static inline HandlerList<> DisconnectEvent;
    static bool IsCutOff() { return _isSessionStopped; }

private:
    static inline bool _isSessionStopped = false;
    BEGINS_ANEW(_isSessionStopped)
    Ref<SceneObject> _windowMessage;  // while there is no connection
    Routine _dots;

    void OnFirstRun() override { Start(CheckConnection()); }
    Routine CheckConnection();
    Routine TryConnect();
    Routine AnimDots(Ref<Label> label);
    bool ShowWindow();

    DESCRIBE(PingController, (Component), ())
};
