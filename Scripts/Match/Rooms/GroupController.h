#pragma once
#include <map>

#include "ArmorSet.h"
#include "Engine/Events/HandlerList.h"
#include "RatingController.h"
#include "UserData.h"

// One of a squad, as the others see him.
struct GroupMember {
    enum class State { SOLO, GROUP_LEADER, GROUP_MEMBER };

    std::string userId, nickName;
    std::string skin;  // its key, or the picture of a painted one
    ArmorSet armorSet;
    State state = State::SOLO;
    int rating = 0, level = 0;
    int suitId = 0;  // 0: none
};

// The squad: up to three players who meet in the garage and go into battle together. Each game keeps its own list; what changes is told by the
// chat. So far everybody is alone.
class GroupController {
public:
    static inline HandlerList<> onGroupUpdated;

    static GroupMember::State GetMyState() { return GroupMember::State::SOLO; }
    static std::vector<GroupMember> GetMembersList() { return {}; }  // himself too; none when he is alone
    static std::string GetLeaderID() { return ""; }

    static bool CanSendInvite(const std::string& /*playerId*/) { return false; }
    static bool IsInvited(const std::string& /*playerId*/) { return false; }  // and has not answered yet
    static void SendInviteToGroup(const std::string& /*playerId*/) {}

    // --- For rooms
    static bool IsLeader() { return GetMyState() == GroupMember::State::GROUP_LEADER; }
    static int Size() { return 1; }
    static int GetMaxLevel() { return UserData::Level; }
    static int GetMaxRating() { return RatingController::Instance().PlayerRating(); }
    static std::vector<std::string> GetIdsForRelay() { return {}; }  // of the others, whose places are kept
};
