#include "GroupController.h"

#include "AnalyticsManager.h"
#include "Dal/DAL/Api/FriendsAPI.h"
#include "Engine/Data/Json.h"
#include "Engine/Data/Localization.h"
#include "Engine/Data/StoredSettings.h"
#include "Engine/Rooms/RoomLine.h"
#include "Extenders.h"
#include "FriendsController.h"
#include "GroupFollower.h"
#include "GuestArrival.h"
#include "GuestWelcome.h"
#include "InviteQuestion.h"
#include "LostWay.h"
#include "Messages.h"
#include "ModeController.h"
#include "RatingController.h"
#include "UserData.h"

using GlobalChat::ChatController;
using State = GroupMember::State;
using Notice = GlobalChat::MessageData::Type;

static std::string Me() { return ChatController::MyChatId(); }
static void Say(const char* text, const std::string& name = "") { Messages::Show(Localization::Text(text, StringExtender::CleanName(name)), 4); }

void GroupController::Begin() {
    Object()->GetOrAdd<LeaderPulse>();
    Object()->GetOrAdd<GroupFollower>();
    Object()->GetOrAdd<GuestArrival>();
    Object()->GetOrAdd<GuestWelcome>();
    Object()->GetOrAdd<LostWay>();
    _question = Object()->GetOrAdd<InviteQuestion>();
    ChatController::IsInSquad = [] { return GetMyState() != State::SOLO; };
    ChatController::onFriendStatusChanged.Add({this, &GroupController::OnStatus});
    ChatController::onDisconnected.Add({this, [] {
                                            if (!_currentMembers.empty() && !RoomLine::HasHostEnded()) Messages::Show(LostWay::Why("squad.lost"), 6);
                                            DropGroup("");
                                        }});
    ChatController::OnPrivate(Notice::INVITE_TO_GROUP).Add({this, &GroupController::OnInvite});
    ChatController::OnPrivate(Notice::ACCEPT_GROUP).Add({this, &GroupController::OnAccepted});
    ChatController::OnPrivate(Notice::UPDATE_GROUP).Add({this, &GroupController::OnUpdate});
    ChatController::OnPrivate(Notice::DELETE_GROUP_MEMBER).Add({this, &GroupController::OnRemoved});
    ChatController::OnPrivate(Notice::ALREADY_IN_GROUP).Add({this, [](const std::string& sender, const Data&) {
                                                                 if (HasLeader() && sender == GetLeaderID()) DropGroup("squad.noPlace");
                                                                 else EndInvite(sender, Localization::Text("1179"));
                                                             }});
    ChatController::OnPrivate(Notice::DECLINE_GROUP).Add({this, [](const std::string& sender, const Data& data) {
                                                              EndInvite(sender, Localization::Text("squad.declined", StringExtender::CleanName(data.userNickName)));
                                                          }});
    Start(KeepTogether());
    Start(ForgetLast());
    onGroupUpdated.Add({this, &GroupController::Remember});
}

// --- Who is in it

State GroupController::GetState(const std::string& playerId) {
    const auto member = _currentMembers.find(playerId);
    return member == _currentMembers.end() ? State::SOLO : member->second.state;
}
State GroupController::GetMyState() { return _currentMembers.empty() ? State::SOLO : GetState(Me()); }
std::vector<GroupMember> GroupController::GetMembersList() {
    std::vector<GroupMember> members;
    for (const auto& [id, member] : _currentMembers) members.push_back(member);
    return members;
}
static GroupMember Leader(const std::vector<GroupMember>& members) {
    const auto leader = std::ranges::find(members, State::GROUP_LEADER, &GroupMember::state);
    return leader == members.end() ? GroupMember() : *leader;
}
std::string GroupController::GetLeaderID() { return Leader(GetMembersList()).userId; }
std::string GroupController::GetLeaderName() { return Leader(GetMembersList()).nickName; }

int GroupController::GetMaxLevel() {
    int highest = UserData::Level;
    for (const auto& [id, member] : _currentMembers) highest = std::max(highest, member.level);
    return highest;
}
int GroupController::GetMaxRating() {
    int highest = RatingController::Instance().PlayerRating();
    for (const auto& [id, member] : _currentMembers) highest = std::max(highest, member.rating);
    return highest;
}
std::vector<std::string> GroupController::GetIdsForRelay() {
    std::vector<std::string> ids;
    for (const auto& [id, member] : _currentMembers)
        if (IsLeader() && id != Me()) ids.push_back(id);
    return ids;
}

// --- What the games tell each other

void GroupController::Tell(const std::string& playerId, Notice type, const std::string& text) {
    if (ChatController::instance) ChatController::instance->SendNewPrivateMessage(playerId, text, type);
}
void GroupController::TellOthers(Notice type, const std::string& text) {
    for (const auto& [id, member] : _currentMembers)
        if (id != Me()) Tell(id, type, text);
}
// Whoever asks again and again doesn't make this game flood the chat.
void GroupController::Answer(const std::string& stranger, Notice type, const std::string& text) {
    constexpr double pause = 0.5;
    if (Time::Real() < _answered + pause) return;
    _answered = Time::Real();
    Tell(stranger, type, text);
}

std::string GroupController::GetSerializedGroup() {
    return Json::Write(std::vector<std::pair<std::string, GroupMember>>(_currentMembers.begin(), _currentMembers.end()));
}
std::optional<GroupController::Squad> GroupController::ReadGroup(const std::string& json, const std::string& leader) {
    std::vector<std::pair<std::string, GroupMember>> told;
    if (!Json::Read(json, told) || told.size() > MAX_GROUP_COUNT) return {};
    Squad squad;
    for (const auto& [id, member] : told) {
        constexpr size_t longestId = 19;
        if (id.empty() || id.size() > longestId || id.find_first_not_of("0123456789") != std::string::npos) return {};
        squad[id] = member.Believable(id, member.nickName);
        squad[id].state = id == leader ? State::GROUP_LEADER : State::GROUP_MEMBER;
    }
    return squad.contains(leader) ? std::optional(squad) : std::nullopt;
}

// What the leader himself is called the chat says. Of the others he may say anything.
std::optional<GroupController::Squad> GroupController::ReadGroup(const std::string& leader, const Data& told) {
    std::optional<Squad> squad = ReadGroup(told.message, leader);
    if (squad) (*squad)[leader].nickName = squad->at(leader).Believable(leader, told.userNickName).nickName;
    return squad;
}
void GroupController::AskForName(const std::string& playerId) {
    DAL::Common::FriendsAPI::GetFriendFatAlone(std::strtoll(playerId.c_str(), nullptr, 10))
        ->Subscribe([playerId](const DAL::AloneValueResponse<Marrow::Common::Friends::FriendFat>& answer) {
            if (!answer.Value || !IsMember(playerId)) return;
            GroupMember& member = _currentMembers[playerId];
            member = member.Believable(playerId, answer.Value->Name);
            onGroupUpdated();
        });
}

Routine GroupController::KeepTogether() {
    constexpr double repeats = 15, patience = 20;  // seconds
    while (true) {
        co_await RealSeconds(1);
        if (Time::RealDelta() > repeats) _awoke = Time::Real();
        if (GetMyState() == State::SOLO) continue;
        if (_currentMembers[Me()] != GroupMember::Me(GetMyState())) UpdateMeInGroup();
        if (Time::Real() < _told + repeats) continue;
        if (IsLeader()) TellOthers(Notice::UPDATE_GROUP, GetSerializedGroup());
        else if (Time::Real() > _heard + patience) Tell(GetLeaderID(), Notice::UPDATE_GROUP);
        _told = Time::Real();
    }
}

// --- After a crash

static constexpr const char *lastSquad = "Squad", *lastLeader = "SquadLeader";

void GroupController::Remember() {
    const std::string squad = _currentMembers.empty() ? "" : GetSerializedGroup();
    if (StoredSettings::Account().Get(lastSquad, "") != squad) StoredSettings::Account().Change({{lastSquad, squad}, {lastLeader, GetLeaderID()}});
}
// The others notice soon that he is there again. Later nobody can lead him into an old squad.
Routine GroupController::ForgetLast() {
    constexpr float patience = 60;
    _lastSquad = StoredSettings::Account().Get(lastSquad, "");
    _lastLeader = StoredSettings::Account().Get(lastLeader, "");
    co_await RealSeconds(patience);
    _lastSquad.clear();
}
// Only between the leader and each of the others: who else is still there will be told.
void GroupController::ComeBack(const std::string& sender) {
    if (GetMyState() != State::SOLO || (sender != _lastLeader && Me() != _lastLeader)) return;
    const std::optional<Squad> last = ReadGroup(_lastSquad, _lastLeader);
    if (!last || !last->contains(sender) || !last->contains(Me())) return;
    Log::Information("The player is back in his squad, which " + _lastLeader + " leads");
    _currentMembers = *last;
    UpdateMeInGroup();
    Watch();
}

void GroupController::UpdateMeInGroup() {
    GroupMember& me = _currentMembers[Me()];
    me = GroupMember::Me(GetMyState());
    TellOthers(Notice::ACCEPT_GROUP, Json::Write(me));
    onGroupUpdated();
}

// He asks how the squad is, or tells it.
void GroupController::OnUpdate(const std::string& sender, const Data& data) {
    if (sender == Me()) return;
    ComeBack(sender);
    const bool isFromLeader = HasLeader() && sender == GetLeaderID();
    if (data.message.empty()) {
        if (isFromLeader) return DropGroup("squad.removed");
        if (IsLeader() && IsMember(sender)) return Answer(sender, Notice::UPDATE_GROUP, GetSerializedGroup());
        return Answer(sender, Notice::DELETE_GROUP_MEMBER, sender);
    }
    std::optional<Squad> told = ReadGroup(sender, data);
    if (!told || !told->contains(Me())) return;
    if (!isFromLeader) return Answer(sender, Notice::DELETE_GROUP_MEMBER, Me());  // this game has been started anew since
    _heard = Time::Real();
    (*told)[Me()] = _currentMembers[Me()];
    for (auto& [id, member] : *told) {
        if (IsMember(id)) member.nickName = _currentMembers[id].nickName;
        else AskForName(id);
    }
    Squad all = *told;
    all.merge(Squad(_currentMembers));  // who isn't named stays until he is removed
    if (all.size() > MAX_GROUP_COUNT) all = *told;
    if (all == _currentMembers) return;
    _currentMembers = all;
    Watch();
    onGroupUpdated();
}

void GroupController::Watch() {
    if (ChatController::instance)
        ChatController::instance->WatchFriends([] {
            std::vector<std::string> ids;
            for (const auto& [id, member] : _currentMembers)
                if (id != Me()) ids.push_back(id);
            return ids;
        }());
}
// After a break of the chat all come back one by one.
Routine GroupController::Miss(std::string playerId) {
    constexpr float patience = 6;
    co_await RealSeconds(patience);
    const Ref<ChatController> chat = ChatController::instance;
    if (chat && chat->IsConnected() && chat->StatusOf(playerId) == ChatClient::Presence::Offline) RemoveMemberLocally(playerId);
}
// Who is there again may have begun anew, and know of no squad. He is asked at once, and his game says so.
void GroupController::OnStatus(const std::string& user, ChatClient::Presence presence) {
    if (user == Me() || !IsMember(user)) return;
    if (presence == ChatClient::Presence::Offline) Start(Miss(user));
    else if (IsLeader() || user == GetLeaderID()) _told = _heard = -1000;
}

// --- Invitations

const char* GroupController::WhyNot(const std::string& playerId) {
    const bool isFriend = FriendsSystem::FriendsController::IsOurFriend(playerId);
    if (playerId == Me() || IsMember(playerId)) return "squad.together";
    if (IsInvited(playerId)) return "squad.invited";
    if (HasLeader()) return "1184";
    if (Size() + int(_sendedInvites.size()) >= MAX_GROUP_COUNT) return "squad.full";
    return isFriend && !(ChatController::instance && ChatController::instance->FriendIsOnline(playerId)) ? "squad.away" : nullptr;
}
void GroupController::SendInviteToGroup(const std::string& playerId, const std::string& name) {
    if (const char* const why = WhyNot(playerId)) return Say(why);
    _parted.erase(playerId);
    Invite(playerId, name);
    Say("1175");
}
void GroupController::WelcomeGuest(const std::string& playerId, const std::string& name) {
    if (HasPartedFrom(playerId) || !CanSendInvite(playerId)) return;
    Invite(playerId, name);
    Sounds::Play(Sound::Find("interface/message"));
    Say("squad.guest", name);
}
void GroupController::Invite(const std::string& playerId, const std::string& name) {
    const int number = _sendedInvites[playerId] = int(Time::FrameNumber());
    GuestWelcome::LetIn(playerId);
    BecomeLeader();
    Tell(playerId, Notice::INVITE_TO_GROUP, GetSerializedGroup());
    onGroupUpdated();
    Instance()->Start(Instance()->Lapse(playerId, name, number));
}
void GroupController::BecomeLeader() {
    if (!_currentMembers.empty()) return;
    _currentMembers[Me()] = GroupMember::Me(State::GROUP_LEADER);
    AnalyticsManager::Event("SquadOpen");
}
Routine GroupController::Lapse(std::string playerId, std::string name, int number) {
    co_await RealSeconds(WAIT_GROUP_INVITE);
    const auto invite = _sendedInvites.find(playerId);
    if (invite != _sendedInvites.end() && invite->second == number)
        _silent.insert(playerId), EndInvite(playerId, Localization::Text("squad.silent", StringExtender::CleanName(name)));
}
void GroupController::EndInvite(const std::string& playerId, const std::string& why) {
    if (!_sendedInvites.erase(playerId)) return;
    Messages::Show(why, 4);
    if (Size() == 1 && _sendedInvites.empty()) _currentMembers.clear();
    onGroupUpdated();
}

bool GroupController::HasPartedFrom(const std::string& playerId) { return _parted.contains(playerId) || InviteQuestion::RefusesToday(playerId); }

void GroupController::OnInvite(const std::string& sender, const Data& data) {
    const std::optional<Squad> squad = ReadGroup(sender, data);
    if (sender == Me() || !squad || squad->size() == MAX_GROUP_COUNT || !_question->MayComeFrom(sender)) return;
    if (IsInvited(sender) && Size() == 1) {  // both want it: one of them leads
        if (sender < Me()) AcceptInvite(sender, *squad);
        return;
    }
    if (GetMyState() != State::SOLO) return Answer(sender, Notice::ALREADY_IN_GROUP);
    const auto answer = [=, this, squad = *squad](InviteQuestion::Answer given) {
        if (given == InviteQuestion::Answer::Yes) return AcceptInvite(sender, squad);
        if (given == InviteQuestion::Answer::Silence) return;  // the leader knows by himself when to wait no longer
        _parted.insert(sender);
        Tell(sender, Notice::DECLINE_GROUP);
    };
    _question->Ask({.player = sender,
        .text = Localization::Text("1174", InviteQuestion::Marked(squad->at(sender).nickName)),
        .seconds = WAIT_GROUP_INVITE - 1,  // so that the last answer is still in time
        .isStillOpen = [] { return GetMyState() == State::SOLO; },
        .onAnswer = {this, answer}});
}
void GroupController::AcceptInvite(const std::string& leader, const Squad& squad) {
    _sendedInvites.clear();
    _currentMembers = squad;
    _currentMembers[Me()].state = State::GROUP_MEMBER;
    for (const auto& [id, member] : squad)
        if (id != leader && id != Me()) AskForName(id);
    _heard = Time::Real();
    _question->Forget(leader);  // they may come together again
    _parted.erase(leader);
    Log::Information("The player joins the squad of " + leader);
    UpdateMeInGroup();
    Watch();
    onJoined();
}

// Somebody comes, or looks different now. The others in the squad hear of a newcomer from the leader.
void GroupController::OnAccepted(const std::string& sender, const Data& data) {
    std::optional<GroupMember> member = GroupMember::Read(data.message, sender, data.userNickName);
    if (sender == Me() || !member) return;
    if (IsMember(sender)) {
        member->state = GetState(sender);
        _currentMembers[sender] = *member;
        return onGroupUpdated();
    }
    if (!IsInvited(sender) && !_silent.contains(sender)) return Answer(sender, Notice::DELETE_GROUP_MEMBER, sender);
    if (HasLeader() || Size() == MAX_GROUP_COUNT) return Answer(sender, Notice::ALREADY_IN_GROUP);
    BecomeLeader();
    _sendedInvites.erase(sender);
    _silent.erase(sender);
    _parted.erase(sender);
    member->state = State::GROUP_MEMBER;
    _currentMembers[sender] = *member;
    TellOthers(Notice::UPDATE_GROUP, GetSerializedGroup());
    if (_isOut) Tell(sender, Notice::START_GROUP_GAME, std::to_string(ModeController::ModeGame()));
    Watch();
    Say("squad.joined", member->nickName);
    onGroupUpdated();
}

// --- Farewells

void GroupController::RemoveGroupMemberForAllClients(const std::string& playerId) {
    if (!IsMember(playerId) || (playerId != Me() && !IsLeader())) return;
    TellOthers(Notice::DELETE_GROUP_MEMBER, playerId);
    _parted.insert(playerId == Me() ? GetLeaderID() : playerId);
    if (playerId == Me()) return DropGroup("");
    GuestWelcome::SendOff(playerId);
    RemoveMemberLocally(playerId);
}
void GroupController::OnRemoved(const std::string& sender, const Data& data) {
    if (sender == Me() || (sender != data.message && sender != GetLeaderID())) return;
    constexpr double moment = 30;  // seconds, in which the others are found again and say that they have waited no longer
    if (IsLeader() && IsMember(sender) && Time::Real() < _awoke + moment) return DropGroup("squad.slept");
    RemoveMemberLocally(data.message);
}
void GroupController::RemoveMemberLocally(const std::string& playerId) {
    if (!IsMember(playerId)) return;
    if (playerId == Me()) return DropGroup("squad.removed");
    if (playerId == GetLeaderID()) return DropGroup("squad.over");
    Say("squad.left", _currentMembers[playerId].nickName);
    _currentMembers.erase(playerId);
    if (Size() == 1 && _sendedInvites.empty()) _currentMembers.clear();
    onGroupUpdated();
}
void GroupController::DropGroup(const std::string& why) {
    if (_currentMembers.empty()) return;
    if (!why.empty()) Say(why.c_str(), GetLeaderName());
    _currentMembers.clear();
    _sendedInvites.clear();
    onGroupUpdated();
}

// --- Into battle and home

void GroupController::StartGame() {
    _isOut = true;
    TellOthers(Notice::START_GROUP_GAME, std::to_string(ModeController::ModeGame()));
}
void GroupController::LeaderGoesGarage() {
    if (std::exchange(_isOut, false) && IsLeader()) TellOthers(Notice::LEADER_GOES_GARAGE);
}
