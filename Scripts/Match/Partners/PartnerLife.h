#pragma once
#include "Engine/Engine.h"
#include "Engine/Rooms/RelayNotices.h"

// The way of a partner's game: from its start into the room that it was started for, through the match, and out as soon as it is over for him
// or nobody is left to play with. In a game that a person plays it does nothing.
class PartnerLife : public Component, public RelayNotices {
public:
    static bool IsPartner();
    static bool Opens();  // the room in which partners play among themselves
    static void Enter();  // when the game has started

private:
    void OnCreated() override;
    void OnJoinedRoom() override;
    void OnJoinRoomFailed(int, const std::string&) override { Leave(); }
    void OnFailedToConnect(const std::string&) override { Leave(); }
    void OnDisconnected() override { Leave(); }
    void Play(const std::string& scene);
    Routine LeaveInTime();
    static void Leave();

    DESCRIBE(PartnerLife, (Component), ())
};
