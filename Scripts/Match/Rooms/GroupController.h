#pragma once
#include <map>
#include <set>

#include "ChatController.h"
#include "GroupMember.h"
#include "LeaderPulse.h"
#include "SingletonComponent.h"

class InviteQuestion;

// The squad: up to three players who meet in the garage and go into battle together. Each game keeps its own list; what changes is told by the
// chat. The leader's list counts: he repeats it now and then, so that a lost line or a killed game leaves nobody with a squad that isn't there.
// Whose game was killed is back in his squad if the others still count on him.
class GroupController : public SingletonComponent<GroupController> {
public:
    GroupController() { Persistent = true; }

    static constexpr int MAX_GROUP_COUNT = 3;
    static constexpr float WAIT_GROUP_INVITE = 10;  // seconds
    static inline HandlerList<> onGroupUpdated;
    static inline HandlerList<> onJoined;  // somebody else's squad

    static GroupMember::State GetState(const std::string& playerId);
    static GroupMember::State GetMyState();
    static std::vector<GroupMember> GetMembersList();  // himself too; none when he is alone
    static std::string GetLeaderID();
    static std::string GetLeaderName();
    static bool IsMember(const std::string& playerId) { return _currentMembers.contains(playerId); }

    static bool CanSendInvite(const std::string& playerId) { return !WhyNot(playerId); }
    static bool IsInvited(const std::string& playerId) { return _sendedInvites.contains(playerId); }  // and has not answered yet
    static void SendInviteToGroup(const std::string& playerId, const std::string& name);
    static void WelcomeGuest(const std::string& playerId, const std::string& name);  // he has just come, and is invited without the player's doing
    static void Refuse(const std::string& playerId) { _parted.insert(playerId); }
    // The player has said no to him, left his squad or sent him away, and they haven't been together since.
    static bool HasPartedFrom(const std::string& playerId);
    // By the leader, or the player himself, who leaves.
    static void RemoveGroupMemberForAllClients(const std::string& playerId);

    // --- The way into battle and home: GroupFollower takes the others along
    static void StartGame();         // the leader is in a room
    static void LeaderGoesGarage();  // and back again

    // --- For rooms
    static bool IsLeader() { return GetMyState() == GroupMember::State::GROUP_LEADER; }
    static bool HasLeader() { return GetMyState() == GroupMember::State::GROUP_MEMBER; }
    static bool IsLed() { return HasLeader() && LeaderPulse::IsHeard(); }  // only the leader begins a battle
    static int Size() { return std::max(1, int(_currentMembers.size())); }
    static int GetMaxLevel();
    static int GetMaxRating();
    static std::vector<std::string> GetIdsForRelay();  // of those who follow the player, and whose places are kept

private:
    using Squad = std::map<std::string, GroupMember>;
    using Data = GlobalChat::MessageData;
    static inline Squad _currentMembers;                      // by their ids
    static inline std::map<std::string, int> _sendedInvites;  // by whom they went to; with the frame in which they left
    static inline std::set<std::string> _silent;              // those who didn't answer in time: they were busy, and may come later
    static inline std::set<std::string> _parted;
    static inline bool _isOut = false;  // the leader, with whoever followed him
    BEGINS_ANEW(_currentMembers, _sendedInvites, _silent, _parted, _isOut)

    double _heard = 0, _told = 0, _answered = 0;  // when the leader last said who is in it, when he did so here, when a stranger was answered
    double _awoke = -1000;                        // when this game went on after it had stood still for long
    std::string _lastLeader, _lastSquad;          // when this game ended
    Ref<InviteQuestion> _question;

    void Begin() override;
    Routine KeepTogether();
    static void Remember();
    Routine ForgetLast();
    void ComeBack(const std::string& sender);
    static void Tell(const std::string& playerId, Data::Type type, const std::string& text = "");
    static void TellOthers(Data::Type type, const std::string& text = "");
    void Answer(const std::string& stranger, Data::Type type, const std::string& text = "");
    static std::string GetSerializedGroup();
    static std::optional<Squad> ReadGroup(const std::string& json, const std::string& leader);
    static std::optional<Squad> ReadGroup(const std::string& leader, const Data& told);
    static void AskForName(const std::string& playerId);

    static const char* WhyNot(const std::string& playerId);  // the key of the reason; none: he can be invited
    static void Invite(const std::string& playerId, const std::string& name);
    static void BecomeLeader();
    Routine Lapse(std::string playerId, std::string name, int number);
    static void EndInvite(const std::string& playerId, const std::string& why);
    void AcceptInvite(const std::string& leader, const Squad& squad);

    void OnInvite(const std::string& sender, const Data& data);
    void OnAccepted(const std::string& sender, const Data& data);
    void OnUpdate(const std::string& sender, const Data& data);
    void OnRemoved(const std::string& sender, const Data& data);
    Routine Miss(std::string playerId);
    void OnStatus(const std::string& user, ChatClient::Presence presence);
    static void Watch();
    static void UpdateMeInGroup();
    static void RemoveMemberLocally(const std::string& playerId);
    static void DropGroup(const std::string& why);

    DESCRIBE(GroupController, (SingletonComponent<GroupController>), (SendInviteToGroup, RemoveGroupMemberForAllClients, Size, GetLeaderID, GetLeaderName))
};
