#pragma once
#include "Engine/Engine.h"
#include "Engine/Rooms/RelayNotices.h"

// Watches the way to the others during a battle; it stands in each battle where people meet. Whoever leaves the program
// for long leaves the room too. Whoever is out of the room sees the result of his battle royale, or comes back by
// ReturnToRoom. He always reads why.
class DisconnectAFKController : public Component, public RelayNotices, public AppNotices {
public:
    static bool IsWatched();  // whether this game looks for players who are away
    static bool MayWait();    // as long as he likes: he is alone, and others may come
    static void EndBattle(const std::string& why);

private:
    float _patience = 20;  // seconds, with whoever looks at another window
    bool _wasAway = false;

    void OnFirstRun() override;
    void OnPause(bool paused) override;
    void OnFocus(bool focused) override;
    void OnPlayerLeft(const Player&) override;
    void Watch(bool away, float patience);
    void ForgetAbsence() { _wasAway = false; }
    void OnDisconnected() override;
    std::string WhyOut(const std::string& elsewhere) const;

    DESCRIBE(DisconnectAFKController, (Component), (ForgetAbsence), (_patience))
};
