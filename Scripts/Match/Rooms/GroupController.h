#pragma once
#include <map>

#include "ChatController.h"
#include "GroupMember.h"
#include "LeaderPulse.h"
#include "SingletonComponent.h"

// The squad: up to three players who meet in the garage and go into battle together. Each game keeps its own list, and
// the chat tells what changes. The leader's list counts: he repeats it now and then, as a line may be lost or a game
// killed. Only who says so leaves: whoever isn't heard keeps his place for a while (KeptPlaces).
class GroupController : public SingletonComponent<GroupController> {
public:
    GroupController() { Persistent = true; }
    static constexpr const char* Template = "Squad";

    static constexpr int MAX_GROUP_COUNT = 3;
    static inline HandlerList<> onGroupUpdated;
    static inline HandlerList<> onJoined;  // somebody else's squad

    static GroupMember::State GetState(const std::string& playerId);
    static GroupMember::State GetMyState();
    static std::vector<GroupMember> GetMembersList();  // himself too; none when he is alone
    static const std::string& GetLeaderID() { return _leader; }
    static std::string GetLeaderName() { return Leader().nickName; }
    static GroupMember Leader();
    static bool IsMember(const std::string& playerId) { return GetState(playerId) != GroupMember::State::SOLO; }
    static bool IsAnybodyThere();  // of the others; who isn't heard holds nobody back

    // By the leader, or the player himself, who leaves.
    static void RemoveGroupMemberForAllClients(const std::string& playerId);
    static void GiveUp(const std::string& playerId);  // he hasn't been heard for too long

    // --- For invitations
    using Squad = std::map<std::string, GroupMember>;  // by their ids
    static std::optional<Squad> ReadGroup(const std::string& leader, const GlobalChat::MessageData& told);
    static std::string GetSerializedGroup();
    static void BecomeLeader();
    static void Admit(const std::string& playerId, const GroupMember& member);
    static void Join(const std::string& leader, const Squad& squad);
    static void Leave(const std::string& why);
    static void EndIfAlone();  // and nobody may still come
    static void Tell(const std::string& playerId, GlobalChat::MessageData::Type type, const std::string& text = "");
    // Whoever asks again and again doesn't make this game flood the chat: then it is silent for a moment, to each of
    // the squad or invited into it by himself, and to all others together, however many they are.
    static bool MayAnswer(const std::string& playerId);
    static void Answer(const std::string& playerId, GlobalChat::MessageData::Type type, const std::string& text = "");

    // --- The way into battle and home: GroupFollower takes the others along
    static void StartGame();         // the player is in a room
    static void LeaderGoesGarage();  // and back again

    // --- For rooms
    static bool IsLeader() { return GetMyState() == GroupMember::State::GROUP_LEADER; }
    static bool HasLeader() { return GetMyState() == GroupMember::State::GROUP_MEMBER; }
    // Only the leader begins a battle. While he isn't heard, or plays alone, the others go where they like.
    static bool IsLed() { return HasLeader() && LeaderPulse::IsHeard() && !Leader().PlaysAlone(); }
    static int Size() { return std::max(1, int(Members().size())); }
    static int GetMaxLevel();
    static int GetMaxRating();
    static std::vector<std::string> GetIdsForRelay();  // of those who follow the player, and whose places are kept

private:
    using Data = GlobalChat::MessageData;
    static inline std::string _leader;  // his id; empty: the player is alone
    static inline GroupMember _me;      // as the others were told
    static inline bool _isOut = false;  // the player, since he came into a room, and with whoever he leads
    BEGINS_ANEW(_leader, _me, _isOut)

    double _heard = 0;      // when the leader last said who is in it
    double _told = 0;       // when this game last did so, or looked whether it has to ask him
    double _answered = 0;   // when it last answered a stranger
    double _awoke = -1000;  // when it went on after it had stood still for long

    void Begin() override;
    void OnWake(double asleep);
    Routine KeepTogether();
    void CallWhoMissedIt();
    void ComeBack(const std::string& sender);
    static Squad Members();
    static double& Answered(const std::string& playerId);
    static void TellOthers(Data::Type type, const std::string& text = "");
    static void AskForName(const std::string& playerId);
    static void TakeIn(const Squad& squad);

    void OnAccepted(const std::string& sender, const Data& data);
    void OnUpdate(const std::string& sender, const Data& data);
    void OnRemoved(const std::string& sender, const Data& data);
    void OnStatus(const std::string& user, ChatClient::Presence presence);
    Routine SeeWhetherAllEnds(std::string host);
    static void Watch();
    static void UpdateMeInGroup();
    static void Part();
    static void RemoveMemberLocally(const std::string& playerId);
    static void DropGroup(const std::string& why);

    DESCRIBE(GroupController, (SingletonComponent<GroupController>),
        (RemoveGroupMemberForAllClients, Size, GetLeaderID, GetLeaderName))
};
