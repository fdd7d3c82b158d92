#pragma once
#include "Engine/Engine.h"
#include "Engine/Rooms/RelayNotices.h"
#include "MessageData.h"

// Takes a member of a squad along with his leader: into the room that he is in, and home. Nobody is torn out of a match: who still lives comes
// home after his end, and whoever can't come into a match any more reads so, and waits in the garage for the next one.
class GroupFollower : public Component, public RelayNotices {
public:
    static std::string TooLate();                                // what he reads then
    static inline HandlerList<const std::string&> onLeftBehind;  // he plays on; what he reads of it

private:
    using Data = GlobalChat::MessageData;

    Routine _finding, _goingHome;
    int _mode = 0;              // that the leader plays
    bool _isFollowing = false;  // on the way to him
    bool _startsLater = false;  // when he is home: the leader has begun another match
    bool _returns = false;      // after his own end
    bool _isOver = false;       // his match, for him
    bool _hasWon = false;

    void OnCreated() override;
    void StartFindingLeader(const std::string& sender, const Data& data);
    void Follow();
    Routine Find();
    void Stop();
    void OnPeopleFound(const std::map<std::string, std::string>& roomsByUser) override;
    void OnJoinedRoom() override { _isFollowing = false; }
    void OnDisconnected() override;
    void OnLeaderGoesGarage(const std::string& sender, const Data& data);
    Routine GoHome();
    void OnGarage();

    DESCRIBE(GroupFollower, (Component), ())
};
