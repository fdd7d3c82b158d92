#include "GroupFollower.h"

#include "BattleController.h"
#include "ChatController.h"
#include "Deeds.h"
#include "Engine/Data/Localization.h"
#include "GroupController.h"
#include "Messages.h"
#include "ModeController.h"
#include "ModeRules.h"
#include "RelayController.h"

using Notice = GlobalChat::MessageData::Type;

static std::string Named(const char* text) { return Localization::Text(text, GroupController::GetLeaderName()); }
std::string GroupFollower::TooLate() { return Named("squad.late"); }

void GroupFollower::OnCreated() {
    Relay::AddReceiver(Object());
    GlobalChat::ChatController::OnPrivate(Notice::START_GROUP_GAME).Add({this, &GroupFollower::StartFindingLeader});
    GlobalChat::ChatController::OnPrivate(Notice::LEADER_GOES_GARAGE).Add({this, &GroupFollower::OnLeaderGoesGarage});
    GroupController::onGroupUpdated.Add({this, [this] {
                                             if (!GroupController::IsLed()) Stop();
                                         }});
    Scenes::onLoaded.Add({this, [this](const std::string&, Loading) {
                              if (Scenes::Active().Name() == "GaragePlayer") OnGarage();
                          }});
    Deeds::Hear<Deeds::MatchStarted>({this, [this](const Deeds::MatchStarted&) { _isOver = false; }});
    Deeds::Hear<Deeds::MatchEnded>({this, [this](const Deeds::MatchEnded& match) {
                                        _isOver = true;
                                        _hasWon = match.result == MatchResult::Win;
                                        if (_returns) _goingHome = Start(GoHome());
                                    }});
}

// --- To him

void GroupFollower::StartFindingLeader(const std::string& sender, const Data& data) {
    if (!GroupController::IsLed() || sender != GroupController::GetLeaderID()) return;
    _mode = std::atoi(data.message.c_str());
    if (!ModeRules::Of(_mode).isOnline) return;
    if (ModeController::IsInBattle) _startsLater = true;
    else Follow();
}
void GroupFollower::Follow() {
    _startsLater = false;
    _isFollowing = true;
    Log::Information("GROUP CONNECT: Start finding leader...");
    RelayController::InvokeOnConnect(
        [this] {
            if (_isFollowing) _finding = Start(Find());
        },
        Named("squad.following"));
}
Routine GroupFollower::Find() {
    constexpr float pause = 0.5f;
    constexpr int mostTries = 30;
    for (int i = 0; i < mostTries; i++) {
        Relay::FindPeople({GroupController::GetLeaderID()});
        co_await RealSeconds(pause);
    }
    Messages::Show(TooLate(), 6);
    Stop();
}
void GroupFollower::OnPeopleFound(const std::map<std::string, std::string>& roomsByUser) {
    const auto room = roomsByUser.find(GroupController::GetLeaderID());
    if (!_finding.IsRunning() || room == roomsByUser.end() || room->second.empty()) return;
    _finding.Stop();
    Log::Information("GROUP CONNECT: Leader now in room: " + room->second);
    RelayController::JoinOnly(room->second, _mode, [this](const std::string&) {
        _isFollowing = false;
        Messages::Show(TooLate(), 6);
    });
}
void GroupFollower::OnDisconnected() {
    _finding.Stop();
    _isFollowing = false;
}
void GroupFollower::Stop() {
    _startsLater = _returns = false;
    _finding.Stop();
    _goingHome.Stop();
    if (std::exchange(_isFollowing, false)) RelayController::Instance()->StopConnecting();
}

// --- Home

void GroupFollower::OnLeaderGoesGarage(const std::string& sender, const Data&) {
    if (!GroupController::IsLed() || sender != GroupController::GetLeaderID()) return;
    Stop();
    if (!ModeController::IsInBattle) return Messages::Show(Named("squad.back"), 4);
    if (_isOver && _hasWon) _goingHome = Start(GoHome());  // perhaps because the leader has left: he sees that first
    else if (_isOver) RelayController::ReturnToGarage(Localization::Text("1183"));
    if (_isOver) return;
    _returns = true;
    onLeftBehind(Named("squad.playOn"));
}
Routine GroupFollower::GoHome() {
    constexpr float reads = 8;  // his result
    co_await RealSeconds(float(BattleController::RespawnTimeTutorial()) + reads);
    if (ModeController::IsInBattle) RelayController::ReturnToGarage("");
}
void GroupFollower::OnGarage() {
    GroupController::LeaderGoesGarage();
    _returns = false;
    _goingHome.Stop();
    if (_startsLater && GroupController::IsLed()) Follow();
}
