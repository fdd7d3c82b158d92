#pragma once
#include "Engine/Engine.h"
#include "Engine/Rooms/Relay.h"

// Leads a player who has lost the way to the others back into the same room, with all that he has reached there. When
// that fails, or he gives up, he reads why in the garage. Whoever was away comes back when he looks at the game again.
class ReturnToRoom : public Component, public RelayNotices, public AppNotices {
public:
    void Begin();

private:
    std::string _room;
    RelayProperties _mine;  // as the others knew him, but alive
    Routine _returning;
    bool _isConnecting = false;  // the loss of the line that led here is told to this one too
    bool _isAway = false;

    void OnFirstRun() override;
    void OnFocus(bool focused) override { _isAway = !focused; }
    void OnPlayerPropertiesChanged(const Player& player, const RelayProperties& changed) override;
    Routine Return();
    void OnJoinedRoom() override;
    void OnDisconnected() override {
        if (_isConnecting) GiveUp();
    }
    void OnJoinRoomFailed(int, const std::string&) override;
    void OnFailedToConnect(const std::string&) override { GiveUp(); }
    void GiveUp();
    void End(const std::string& why);

    DESCRIBE(ReturnToRoom, (Component), ())
};
