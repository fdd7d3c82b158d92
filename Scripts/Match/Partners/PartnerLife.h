#pragma once
#include "Engine/Engine.h"
#include "Engine/Rooms/RelayNotices.h"

// The way of a partner's game: from its start into the room that it was started for, through the match, and out as soon
// as it is over for him or nobody is left to play with. In a game that a person plays it does nothing.
class PartnerLife : public Component, public RelayNotices {
public:
    static bool IsPartner();
    static void Enter();  // when the game has started

private:
    void OnCreated() override;
    void OnJoinedRoom() override;
    void OnLeftRoom() override { Leave("he came for the people in that room"); }
    void OnFailedToConnect(const std::string& why) override { Leave("the rooms can't be reached: " + why); }
    void OnDisconnected() override { Leave("his way to the room has ended"); }
    void Play(const std::string& scene);
    Routine LeaveInTime();
    static void Leave(const std::string& why);

    DESCRIBE(PartnerLife, (Component), ())
};
