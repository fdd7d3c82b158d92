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
    // Seconds from his start until he must be in the battle. A busy machine may need many; only a game that hangs needs more.
    static constexpr float LongestWay = 300;

private:
    void OnCreated() override;
    void OnJoinedRoom() override;
    void OnJoinRoomFailed(int, const std::string& why) override { Leave("the room doesn't take him: " + why); }
    void OnFailedToConnect(const std::string& why) override { Leave("the rooms can't be reached: " + why); }
    void OnDisconnected() override { Leave("his way to the room has ended"); }
    void Play(const std::string& scene);
    Routine LeaveInTime();
    static void Leave(const std::string& why);

    DESCRIBE(PartnerLife, (Component), ())
};
