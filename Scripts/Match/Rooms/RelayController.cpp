#include "RelayController.h"

#include "AccountController.h"
#include "AnalyticsManager.h"
#include "Battle.h"
#include "ConfigurationValues.h"
#include "Engine/Program/MachineSleep.h"
#include "Engine/Rooms/Gap.h"
#include "Engine/Rooms/RoomLine.h"
#include "Events.h"
#include "Extenders.h"
#include "GameMode.h"
#include "GarageActions.h"
#include "GroupController.h"
#include "GroupFollower.h"
#include "LoadingMenuController.h"
#include "LostWay.h"
#include "Maps.h"
#include "Messages.h"
#include "ModeController.h"
#include "ModeRestrictController.h"
#include "ModeRules.h"
#include "OwnRoom.h"
#include "PlayersMap.h"
#include "RatingController.h"
#include "RoomEntrance.h"
#include "RoomFilter.h"
#include "RoomValues.h"
#include "SessionController.h"
#include "SquadWaits.h"

std::string RelayController::GetRandomMap(int mode) {
    const std::vector<std::string> maps = Maps::GetMapsAvailable(mode);
    return maps.empty() ? "" : maps[size_t(Random::Between(0, int(maps.size())))];
}

void RelayController::PrepareOfflineGame(int modeNum) {
    if (modeNum >= 0) return Log::Warning(std::to_string(modeNum) + " is not offline mode!");
    if (!ModeRules::Of(modeNum).match) return Messages::SayLater();
    StartOfflineGame(modeNum);
}
void RelayController::StartOfflineGame(int modeNum) {
    const std::string map = GetRandomMap(modeNum);
    if (map.empty()) return Log::Error("No map has the mode " + std::to_string(modeNum));
    StartOfflineGameOn(map, modeNum);
}
void RelayController::StartOfflineGameOn(const std::string& map, int modeNum) {
    if (Battle::IsComing()) return;
    Relay::SetOffline(true);
    Battle::Enter(GameMode(modeNum), map);
}

void RelayController::Begin() {
    Relay::AddReceiver(Object());
    SessionController::onSentAway.Add({this, &RelayController::LeaveForGood});
    MachineSleep::onWake.Add({this, &RelayController::OnWake});
}
// The program ends, and each match has had its last word: the others needn't wait for him as for a lost network.
void RelayController::End() { Relay::Disconnect(); }

// --- After a sleep

static constexpr double longestGap = Gap::longest / 1000., nap = 5;  // seconds; no line ends for a nap

// The rooms of this machine have slept with it. Others have gone on, and have given him up after a while: he would hear
// of that much later.
void RelayController::OnWake(double asleep) {
    if (AccountController::IsAtHome()) return;
    if (asleep > nap) _awoke = Time::Real();
    if (asleep < longestGap) return Relay::RefreshClock();
    if (_journey) return StopConnecting();
    Relay::Disconnect();
}
bool RelayController::HasJustSlept() {
    constexpr double untilHeKnows = longestGap + 5;  // that his line has been given up
    return Time::Real() < Instance()->_awoke + untilHeKnows && !RoomLine::HasHostEnded();
}

// --- Into the lobby

void RelayController::InvokeOnConnect(std::function<void()> deed, const std::string& text) {
    if (Battle::IsComing()) return;
    const Ref<RelayController> self = Instance();
    if (ModeController::IsInBattle) Events::BattleLeft();  // he only looks at it until the next one is there
    if (Relay::Room()) self->_hasLeft = true;
    Relay::LeaveRoom();  // or the way into the one that he has asked
    if (!self->_journey) self->_journey = Journey();
    self->Pursue(self->RunWhenConnected(std::move(deed), text));
}
// One at a time. What is over at once may have led on to the next step: that is what he can give up.
void RelayController::Pursue(Routine step) {
    _searching.Stop();
    const Routine begun = Start(std::move(step));
    if (begun.IsRunning()) _searching = begun;
}
Routine RelayController::RunWhenConnected(std::function<void()> deed, std::string text) {
    const auto stop = [self = Ref(this)] {
        if (self) self->StopConnecting();
    };
    LoadingMenuController::Instance()->SetLoadingInOneScene(true, true, stop, text);
    if (!Relay::IsInLobby()) Relay::Connect();
    while (!Relay::IsInLobby()) co_await NextFrame();
    deed();
}
void RelayController::StopConnecting() {
    GiveUp("");
    Relay::Disconnect();
}
void RelayController::StayInLobby() {
    Instance()->_journey.reset();
    LoadingMenuController::Instance()->SetLoadingInOneScene(false);
}
void RelayController::DisconnectFromRelay(const std::string& why) {
    Log::Information("The way to the other players ends here: " + why);
    Instance()->_hasLeft = true;
    Relay::LeaveRoom();
    Relay::Disconnect();
}

// Nobody plays here any more: the others must be able to win, and no search may lead back into a match.
void RelayController::LeaveForGood() {
    _journey.reset();
    _searching.Stop();
    DisconnectFromRelay("the session is over");
}

void RelayController::GiveUp(const std::string& message) {
    const bool hasMissedMatch = _journey && _journey->hasMissedMatch;
    _journey.reset();
    _searching.Stop();
    if (hasMissedMatch) return Battle::Leave(message);
    LoadingMenuController::Instance()->SetLoadingInOneScene(false);
    if (!message.empty()) Messages::Show(message, 3);
}
void RelayController::OnFailedToConnect(const std::string& why) {
    if (!_journey) return Log::Information("No room is looked for any more: " + why);
    Log::Warning("The rooms can't be reached: " + why);
    GiveUp(LostWay::Why("rooms.unreachable"));
}
void RelayController::OnDisconnected() {
    if (_journey) GiveUp(LostWay::Why("rooms.unreachable"));
}

// --- The search

void RelayController::JoinMap(int mode, bool custom, const std::string& map) {
    if (GroupController::IsLed()) return Messages::Show(Localization::Text("1184"), 3);
    const Ref<RelayController> self = Instance();
    self->_map = map;
    self->_custom = custom;
    self->_mode = mode;
    self->_refusedBy.clear();
    self->Look();
}
void RelayController::Look() {
    const int waits = ConfigurationValues::GetConfigIntByPlatform("waitRoomsTimes") - Random::Between(0, 4);
    InvokeOnConnect([this, waits] { Pursue(Search(waits)); });
}
void RelayController::JoinNextMatch() {
    Log::Information("The match has begun without this player, who is led into the next one");
    if (GroupController::IsLed()) return Battle::Leave(GroupFollower::TooLate());
    Messages::Show(Localization::Text("1082"), 6);
    Instance()->_journey = Journey{.hasMissedMatch = true};
    JoinMap(ModeController::ModeGame(), false);
}

// On players' maps. A friend's room may be there all the same, with a password.
static const char* WhyNoRoom(int mode) {
    const auto isClosed = [](const RelayRoom& room) {
        return RoomFilter::IsCustom(room) && (room.hasPassword || RoomFilter::IsFull(room));
    };
    return std::ranges::any_of(RoomFilter::RoomsToChoose(mode), isClosed) ? "rooms.noneOpen" : "rooms.empty";
}
Routine RelayController::Search(int waitsAllowed) {
    constexpr int mostRounds = 4;  // more, while somebody is opening a room
    for (int waits = 0, rounds = 0;; waits++) {
        std::vector<RelayRoom> rooms = RoomFilter::FilterRooms(_mode, _custom, _map, waits);
        rooms = RatingController::Instance().SortRoomsByRating(std::move(rooms));
        std::erase_if(rooms, [this](const RelayRoom& room) { return _refusedBy.contains(room.name); });
        if (_custom) Random::Shuffle(rooms);  // each map is as good as the next
        if (!rooms.empty())
            co_return JoinRoom(rooms[0].name, rooms[0].properties.Get<int>("Mode").value_or(_mode), false);
        if (_custom && OwnRoom::WhyNotOnOwnMap().empty()) co_return CreateRoom(_mode, PlayersMap::Name, 0, "", "");
        if (_custom) co_return GiveUp(Localization::Text(WhyNoRoom(_mode), OwnRoom::HowToGet()));
        if (waits >= waitsAllowed) {
            if (rounds++ == mostRounds || !RoomFilter::IsOneInCreation(_mode))
                co_return CreateRoom(_mode, _map, 0, "", "");
            waits = 0;
        }
        co_await RealSeconds(float(Random::Between(1, 6)));
    }
}

static int OnlineMode(int mode) { return mode > 0 ? mode : ModeRestrictController::GetRandomBasicOnlineMode(); }

void RelayController::JoinRoom(const std::string& roomName, int mode, bool rejoinOnFail, const std::string& password) {
    Instance()->Join({.room = roomName, .rejoinOnFail = rejoinOnFail}, mode, password);
}
void RelayController::JoinOnly(
    const std::string& roomName, int mode, Callback<std::string> onRefused, const std::string& password) {
    Instance()->Join({.room = roomName, .onRefused = std::move(onRefused)}, mode, password);
}
void RelayController::JoinLeader(const std::string& roomName, int mode, Callback<std::string> onRefused) {
    Instance()->Join({.room = roomName, .onRefused = std::move(onRefused), .knocked = Time::Real()}, mode, "");
}
void RelayController::Join(Journey journey, int mode, const std::string& password) {
    if (Battle::IsComing()) return;
    journey.hasMissedMatch = _journey && _journey->hasMissedMatch;
    _journey = std::move(journey);
    const std::string name = _journey->room;  // the way may end while he asks
    const auto isCustom = [&](const RelayRoom& room) { return room.name == name && RoomFilter::IsCustom(room); };
    _custom = std::ranges::any_of(Relay::Rooms(), isCustom);
    _mode = OnlineMode(mode);
    Relay::JoinRoom(name, GroupController::GetIdsForRelay(), password);
}
bool RelayController::Refuse(const std::string& why) {
    if (!_journey || !_journey->onRefused) return false;
    const Callback<std::string> refused = _journey->onRefused;
    GiveUp("");
    refused(why);
    return true;
}
// It was full, or its match has just begun: another one will take him.
void RelayController::OnJoinRoomFailed(int code, const std::string&) {
    if (!_journey) return;
    if (_journey->knocked) return OnLeadersRoomRefuses(code);
    const std::string why = Localization::Text(code == PasswordIsWrong ? "rooms.password.wrong" : "rooms.gone");
    if (Refuse(why)) return;
    if (code == PasswordIsWrong) return GiveUp(why);
    if (code == TooOften) return Pursue(LookLater());
    _refusedBy.insert(_journey->room);
    if (!_journey->rejoinOnFail) _map.clear();
    Look();
}

// Many rooms have led him nowhere within a moment. This one may be good.
Routine RelayController::LookLater() {
    constexpr float pause = 1.5f;
    co_await RealSeconds(pause);
    Look();
}

void RelayController::OnLeadersRoomRefuses(int code) {
    const bool mayPass = code == PasswordIsWrong || code == TooOften;
    const bool isPatient = Time::Real() < *_journey->knocked + SquadWaits::door;
    if (mayPass && isPatient) Pursue(KnockAgain());
    else Refuse(GroupFollower::WhyNot(code));
}
// Unless he has been called anew meanwhile, or his way has ended.
Routine RelayController::KnockAgain() {
    const std::optional<double> knocked = _journey->knocked;
    co_await RealSeconds(1);
    if (_journey && _journey->knocked == knocked) Relay::JoinRoom(_journey->room);
}

// --- A room of his own

void RelayController::CreateRoom(int wantedMode, const std::string& wantedMap, int maxPlayers,
    const std::string& roomName, const std::string& password) {
    const Ref<RelayController> self = Instance();
    const int mode = self->_mode = OnlineMode(wantedMode);
    const std::string map = wantedMap.empty() ? GetRandomMap(mode) : wantedMap;
    const int named = mode == int(GameMode::DeathMatch) ? 2 : 1;  // how often the map must name the mode
    const bool isCustom = map == PlayersMap::Name;
    if (const std::string why = isCustom ? OwnRoom::WhyNotOnOwnMap() : ""; !why.empty()) return self->GiveUp(why);
    if (!Maps::MapExistInGameData(map) || std::ranges::count(Maps::Get(map).Modes, mode) < named)
        return self->GiveUp(Localization::Text("0188"));

    RoomOptions options = OwnRoom::On(map, ModeRules::Of(mode));
    if (!StringExtender::CleanName(roomName).empty()) options.name = roomName;  // else nobody would read any
    options.password = password;
    if (maxPlayers > 0) options.maxPlayers = maxPlayers;
    if (ModeRules::Of(mode).gathersAll && options.name.empty())
        options.orOneWithSame = {"Invis", "Mode", "Map", "IsCustomMap"};  // nobody can play in any other
    InvokeOnConnect([self, mode, options, isCustom] {
        if (std::ranges::count(Relay::Rooms(), options.name, &RelayRoom::name))
            return self->GiveUp(Localization::Text("0114"));
        AnalyticsManager::Event("RoomOpen", {{"PlayMode", AnalyticsManager::NameOf(GameMode(mode))}});
        self->_opened = options;
        self->_namesTried = 0;
        if (isCustom) self->Pursue(self->ShareMap());
        else self->Open();
    });
}
Routine RelayController::ShareMap() {
    const auto open = [this](const RelayProperties& says, const std::string& whyNot) {
        _opened.properties.Merge(says);
        whyNot.empty() ? Open() : GiveUp(whyNot);
    };
    co_await PlayersMap::Now->Share(*_opened.properties.Get<std::string>("Map"), open);
}
void RelayController::Open() {
    RoomOptions options = _opened;
    const bool isFirstOnOwnMap = options.properties.Get<bool>("IsCustomMap").value_or(false) && !_namesTried;
    if (options.name.empty()) options.name = isFirstOnOwnMap ? OwnRoom::NameOnOwnMap() : OwnRoom::FreeName();
    Relay::CreateRoom(options, GroupController::GetIdsForRelay());
}
// Somebody has just taken the name, or a room has it that isn't listed.
void RelayController::OnRoomCreationFailed(const std::string&) {
    constexpr int mostNames = 10;
    if (!_journey) return;
    if (!_opened.name.empty()) return GiveUp(Localization::Text("0114"));
    ++_namesTried < mostNames ? Open() : GiveUp(Localization::Text("0188"));
}

// --- In the room

int RelayController::ModeOfRoom() const { return Relay::Room()->properties.Get<int>("Mode").value_or(_mode); }
// Others have chosen both.
bool RelayController::CanPlayOn(const std::string& map) const {
    return Maps::MapExistInGameData(map) && std::ranges::count(Maps::Get(map).Modes, ModeOfRoom()) &&
        ModeRules::Of(ModeOfRoom()).isOnline;
}

void RelayController::OnJoinedRoom() {
    if (!_journey || !Relay::Room()) return;  // somebody else leads him, or he has left it again
    if (RoomValues::GetRoomBool("IsCustomMap")) return Pursue(LoadMap());
    const std::string map = RoomValues::GetRoomString("Map");
    if (!CanPlayOn(map) || Scenes::PathOf(map).empty()) {
        _refusedBy.insert(Relay::Room()->name);
        Relay::LeaveRoom();
        if (!Refuse(Localization::Text("rooms.gone"))) Look();
        return;
    }
    Arrive(map);
}
Routine RelayController::LoadMap() {
    bool isReady = false;
    if (CanPlayOn(PlayersMap::Name)) co_await PlayersMap::Now->Prepare([&isReady] { isReady = true; });
    if (!isReady) {
        _refusedBy.insert(Relay::Room()->name);
        Relay::LeaveRoom();
        if (Refuse(Localization::Text("rooms.noMap"))) co_return;
        co_return Look();  // he will have another one
    }
    Arrive(PlayersMap::Name);
}
void RelayController::Arrive(const std::string& map) {
    _journey.reset();
    _hasLeft = false;
    Battle::Enter(GameMode(ModeOfRoom()), map);
    RoomEntrance::Introduce();
    if (Relay::IsMaster()) Relay::SetRoomProperties({{"Invis", false}, {"isCreation", false}});
    AnalyticsManager::EventFirstMatches("BattleStartLoad");
    GroupController::StartGame();
}
