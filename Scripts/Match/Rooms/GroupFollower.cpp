#include "GroupFollower.h"

#include "Battle.h"
#include "ChatController.h"
#include "Engine/Data/Localization.h"
#include "Events.h"
#include "Garage.h"
#include "GroupController.h"
#include "LevelLoader.h"
#include "Messages.h"
#include "ModeController.h"
#include "ModeRules.h"
#include "RelayController.h"
#include "RunningMatch.h"
#include "SquadWaits.h"

using Notice = GlobalChat::MessageData::Type;

static std::string Named(const char* text) { return Localization::Text(text, GroupController::GetLeaderName()); }
// Unless his leader was too late as well, and has called him into the next match.
std::string GroupFollower::TooLate() {
    const bool isCalled = GroupController::Instance()->Object()->Get<GroupFollower>()->_startsLater;
    return Named(isCalled ? "squad.following" : "squad.late");
}
std::string GroupFollower::WhyNot(int refusal) {
    if (refusal == RoomIsFull) return Named("squad.roomFull");
    return refusal == PasswordIsWrong ? Named("squad.roomLocked") : TooLate();
}

// His place in the match isn't known yet; once it is, his result is coming.
static bool IsPlaceOpen() {
    return ModeController::IsInBattle && !(RunningMatch::Now && RunningMatch::Now->HasPlace());
}

void GroupFollower::OnCreated() {
    Relay::AddReceiver(Object());
    GlobalChat::ChatController::OnPrivate(Notice::START_GROUP_GAME).Add({this, &GroupFollower::StartFindingLeader});
    GlobalChat::ChatController::OnPrivate(Notice::LEADER_GOES_GARAGE).Add({this, &GroupFollower::OnLeaderGoesGarage});
    GroupController::onGroupUpdated.Add({this, &GroupFollower::OnSquadChanged});
    Scenes::onLoaded.Add({this, [this](const std::string&, Loading) { OnScene(); }});
    Events::OnMatchCompleted.Add({this, &GroupFollower::OnMatchEnded});
}
void GroupFollower::OnSquadChanged() {
    if (!GroupController::HasLeader()) Stop();
    TellRooms();
}
void GroupFollower::OnJoinedRoom() {
    _isFollowing = false;
    TellRooms();
}
// Whoever is in his squad comes into his room without its password.
void GroupFollower::TellRooms() {
    const std::string squad = Text::Join(GroupController::GetIdsForRelay(), ",");
    const bool isTold = Relay::LocalPlayer()->Properties().Get<std::string>("Squad").value_or("") == squad;
    if (Relay::Room() && !isTold) Relay::LocalPlayer()->SetProperties({{"Squad", squad}});
}

// --- To the leader

static bool IsInRoomOfLeader() {
    const std::string& leader = GroupController::GetLeaderID();
    return std::ranges::any_of(Relay::OtherPlayers(), [&](const auto& other) { return other->UserId() == leader; });
}
void GroupFollower::StartFindingLeader(const std::string& sender, const Data& data) {
    if (!GroupController::HasLeader() || sender != GroupController::GetLeaderID() || IsInRoomOfLeader()) return;
    _mode = std::atoi(data.message.c_str());
    _called = Time::Real();
    if (!ModeRules::Of(_mode).isOnline) return;
    Events::BroadcastString("StopWalk");  // through the map that he builds: that is no match of his own
    if (!Battle::IsStillOn() && !LevelLoader::IsGarageComing()) return Follow();
    _startsLater = true;
    if (IsPlaceOpen()) Start(TellLeftBehind(Named("squad.goesOn")));
}
void GroupFollower::GoToLeader() {
    const Ref<GroupFollower> self = GroupController::Instance()->Object()->Get<GroupFollower>();
    self->_mode = GroupController::Leader().mode;
    self->Follow();
}
void GroupFollower::OnMatchEnded() {
    if (_startsLater && Time::Real() < _called + SquadWaits::seat) Start(FollowFromResult());
}
Routine GroupFollower::FollowFromResult() {
    co_await RealSeconds(SquadWaits::result);
    if (_startsLater && !Battle::IsStillOn()) Follow();
}
void GroupFollower::Follow() {
    _finding.Stop();  // he may have looked for the match before
    _startsLater = false;
    _isFollowing = true;
    if (ModeController::IsInBattle) Events::BattleRoyalEnd();  // there is nothing more to look at
    Log::Information("GROUP CONNECT: Start finding leader...");
    const auto find = [this] {
        if (_isFollowing && !_finding.IsRunning()) _finding = Start(Find());
    };
    RelayController::InvokeOnConnect(find, Named("squad.following"));
}
Routine GroupFollower::Find() {
    constexpr float pause = 0.5f;
    constexpr int mostTries = int(SquadWaits::leadersRoom / pause);
    for (int i = 0; i < mostTries; i++) {
        Relay::FindPeople({GroupController::GetLeaderID()});
        co_await RealSeconds(pause);
    }
    // Her match was over before he came. She may still look at her result.
    const bool isHome = GlobalChat::ChatController::instance->FriendIsOnline(GroupController::GetLeaderID());
    Messages::Show(Named(isHome ? "squad.back" : "squad.hostPlays"), 6);
    Stop();
}
void GroupFollower::OnPeopleFound(const std::map<std::string, std::string>& roomsByUser) {
    const auto room = roomsByUser.find(GroupController::GetLeaderID());
    if (!_finding.IsRunning() || room == roomsByUser.end() || room->second.empty()) return;
    _finding.Stop();
    Log::Information("GROUP CONNECT: Leader now in room: " + room->second);
    RelayController::JoinLeader(room->second, _mode, [this](const std::string& why) {
        StayBehind();
        Messages::Show(why, 6);
    });
}
// He has given it up, or the rooms don't answer him.
void GroupFollower::OnDisconnected() {
    _finding.Stop();
    StayBehind();
}
// Else the leader would look for him until her match is over.
void GroupFollower::StayBehind() {
    if (std::exchange(_isFollowing, false) && GroupController::HasLeader())
        GroupController::Tell(GroupController::GetLeaderID(), Notice::DECLINE_GROUP);
}
void GroupFollower::Stop() {
    _startsLater = false;
    _finding.Stop();
    if (std::exchange(_isFollowing, false)) RelayController::Instance()->StopConnecting();
}

// While his map still comes up nothing there could show it.
Routine GroupFollower::TellLeftBehind(std::string text) {
    co_await Until([] { return !IsPlaceOpen() || (!Battle::IsComing() && RunningMatch::IsOn()); });
    if (IsPlaceOpen()) onLeftBehind(text);
}

// --- Home

void GroupFollower::OnLeaderGoesGarage(const std::string& sender, const Data&) {
    if (!GroupController::HasLeader() || sender != GroupController::GetLeaderID()) return;
    Stop();
    if (IsPlaceOpen()) Start(TellLeftBehind(Named("squad.playOn")));
    else Messages::Show(Named("squad.back"), 4);
}
void GroupFollower::OnScene() {
    if (!Garage::IsHere()) return;
    GroupController::LeaderGoesGarage();
    if (_startsLater && GroupController::HasLeader()) Follow();
}
