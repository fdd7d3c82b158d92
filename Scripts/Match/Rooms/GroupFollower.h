#pragma once
#include "Engine/Engine.h"
#include "Engine/Rooms/RelayNotices.h"
#include "MessageData.h"

// Takes a member of a squad along into the room of his leader: at once, or from the result of the match before. Nobody
// is torn out of a match: who still lives follows after his end, and whoever can't come into a match any more reads so,
// and waits for the next one. When the leader goes home the others read it, and stay where they are.
class GroupFollower : public Component, public RelayNotices {
public:
    static void GoToLeader();                                    // whoever has left his match
    static std::string TooLate();                                // what he reads then
    static std::string WhyNot(int refusal);                      // the same, for each JoinFailure of her room
    static inline HandlerList<const std::string&> onLeftBehind;  // he fights on; what he reads of it

private:
    using Data = GlobalChat::MessageData;

    Routine _finding;
    int _mode = 0;              // that the leader plays
    double _called = 0;         // when he began it
    bool _isFollowing = false;  // on the way to him
    bool _startsLater = false;  // after his own match

    void OnCreated() override;
    void OnSquadChanged();
    static void TellRooms();
    void OnScene();
    void OnMatchEnded();
    void StartFindingLeader(const std::string& sender, const Data& data);
    void Follow();
    Routine FollowFromResult();
    Routine Find();
    void StayBehind();
    static Routine TellLeftBehind(std::string text);
    void Stop();
    void OnPeopleFound(const std::map<std::string, std::string>& roomsByUser) override;
    void OnJoinedRoom() override;
    void OnDisconnected() override;
    void OnLeaderGoesGarage(const std::string& sender, const Data& data);

    DESCRIBE(GroupFollower, (Component), ())
};
