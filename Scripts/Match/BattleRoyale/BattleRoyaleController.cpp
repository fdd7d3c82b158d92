#include "BattleRoyaleController.h"

#include "Ammo.h"
#include "BattleController.h"
#include "BattleRoyaleResources.h"
#include "BlueprintController.h"
#include "ConfigurationValues.h"
#include "Deeds.h"
#include "Engine/Data/StoredSettings.h"
#include "Engine/Rooms/NetworkView.h"
#include "Engine/Time/Frame.h"
#include "Events.h"
#include "Life.h"
#include "MenuController.h"
#include "MenuEvents.h"
#include "MenuType.h"
#include "ModeController.h"
#include "PostponeController.h"
#include "RelayController.h"
#include "RoomValues.h"
#include "TestParams.h"
#include "WinnerStage.h"

// --- The beginning

void BattleRoyaleController::Init() {
    instance = this;
    _timer = Object()->Add<BattleRoyaleTimer>();
    BattleRoyaleTimer::onPlan.Add({this, &BattleRoyaleController::WarmUpOver});
    Events::onMyPlayerDeath.Add({this, &BattleRoyaleController::Die});
    Events::onPlayerPropertiesChange.Add({this, &BattleRoyaleController::HearOfDeath});
    Events::onPlayerDisonnected.Add({this, [this](const std::shared_ptr<RelayPlayer>&) { EndWhenNobodyLives(); }});
    Deeds::Hear<Deeds::Built>({this, [this](const Deeds::Built&) { myCreatedProps++; }});
    Deeds::Hear<Deeds::Broken>({this, [this](const Deeds::Broken&) { myMinedContainers++; }});
    BaseMatchController::Init();
    StoredSettings::Account().Set("BRtimes", StoredSettings::Account().Get("BRtimes", 0) + 1);
}
void BattleRoyaleController::StartMatch() {
    BaseMatchController::StartMatch();
    BattleRoyaleResources::Instance().InitResources();
    BlueprintController::Instance().ForgetCreated();
    Ammo::ammoCounts.clear();
    Ammo::clipCounts.clear();
    _timer->StartNewMatch();
}

// Whoever is still loading comes too late.
void BattleRoyaleController::WarmUpOver() {
    _active.clear();
    for (const Relay::Player& player : Relay::Players())
        if (RoomValues::GetPlayerBool(player, "InBattle")) _active.push_back(VirtualPlayer::Of(player));
    _playersOnStart = int(_active.size());
    ResetMatch();
    startPlayerState = StartPlayerState::IN_UFO;
    Start(WaitForVictory());
    RunningMatch::onGathered();
}

// Mates win together.
bool BattleRoyaleController::HasRival() const {
    std::optional<int> mine;
    if (ModeController::isTeamMode) mine = RoomValues::GetPlayerInt(Relay::LocalPlayer(), "Team");
    const auto isRival = [&](const Participant& one) {
        return !one->IsDead && !one->IsMyPlayer() && one->Team != mine;
    };
    return std::ranges::any_of(_active, isRival);
}
Routine BattleRoyaleController::WaitForVictory() {
    co_await Until([this] { return _playersOnStart > 1 && !HasRival() && !Life::Mine().isOver; });
    Observe(1);
}

bool BattleRoyaleController::IsPlayerFighting() {
    return Is(StartPlayerState::INBATTLE) && instance->IsActive && !Life::Mine().isOver;
}

// --- The end of the player

// Whoever never landed has earned nothing. A developer needs nobody else to see what it brings.
static MatchReward EarnedBy(BattleRoyaleController::StartPlayerState state, int place, int players) {
    if (state != BattleRoyaleController::StartPlayerState::INBATTLE) return {};
    return WinnerStage::RewardFor(place, TestParams::NeededPlayersForStart == 1 ? 50 : players);
}

void BattleRoyaleController::Die() {
    Relay::LocalPlayer()->SetProperties({{"Defeated", true}});
    if (!IsActive || !Counts() || _place) return;
    // A better place, of which he may hear later, only adds to it.
    BattleResults::Pay(EarnedBy(startPlayerState, PlaceNow(), _playersOnStart));
    PostponeController::SaveNow();
}
// Whoever dies is paid at once, and never comes back; his place is told some seconds later.
bool BattleRoyaleController::IsDecided() const {
    return BaseMatchController::IsDecided() || (MayBeHurt() && Life::Mine().isOver);
}
// By now the game has heard of all who died before him, unless his
// network is gone: then it hears of them with the news of his own death.
void BattleRoyaleController::OnDeath() { Start(HearPlace()); }
Routine BattleRoyaleController::HearPlace() {
    while (!_placeInRoom && Relay::Room()) co_await NextFrame();
    if (IsActive) Observe(PlaceNow());
}
int BattleRoyaleController::PlaceNow() const {
    if (!Life::Mine().isOver) return GetNumAlivePlayers();
    return _placeInRoom ? _placeInRoom : PlaceBehindRivals();
}
int BattleRoyaleController::PlaceBehindRivals() const {
    const std::string me = std::to_string(BattleController::MyId);  // also when the line is given up
    const auto isAhead = [&](const Participant& one) { return one->Id != me && !_fallen.contains(one->Id); };
    return 1 + int(std::ranges::count_if(_active, isAhead));
}
// Whoever falls on the way to the island comes back.
void BattleRoyaleController::HearOfDeath(const std::shared_ptr<RelayPlayer>& player, const RelayProperties& news) {
    const std::optional<bool> isDead = news.Get<bool>("Defeated");
    if (!isDead) return;
    if (player->IsLocal()) {
        if (!*isDead) _placeInRoom = 0;
        else if (!_placeInRoom) _placeInRoom = PlaceBehindRivals();
    } else if (*isDead) {
        _fallen.insert(std::to_string(player->ActorNumber()));
        if (!GetNumAlivePlayers()) _lastFallen = RunningMatch::RecordOf(player)->Nickname;
    } else _fallen.erase(std::to_string(player->ActorNumber()));
}

// Whoever has left the room knows no more by its list which of them he was, but his place. Of the last two who die
// together the later one has won.
std::string BattleRoyaleController::Winner() const {
    if (_place <= 1 || GetNumAlivePlayers() > 1) return "";
    const auto survivor = std::ranges::find(_active, false, &VirtualPlayer::IsDead);
    return survivor == _active.end() ? _lastFallen : (*survivor)->Nickname;
}

// What the player has won is his at once, however he goes from here.
void BattleRoyaleController::TakePlace(int place) {
    if (_place) return;
    _place = place;
    const MatchResult result = GetMatchResult();
    BattleResults::Pay(EarnedBy(startPlayerState, place, _playersOnStart));
    Decide(result);
}
void BattleRoyaleController::Observe(int place) {
    if (_place) return;
    TakePlace(place);
    isObserve = true;
    const int seconds = ConfigurationValues::GetConfigInt("RespawnTimeTutorial_");
    Start(ResultAfter(seconds));
    onObserve(place, seconds);
}
Routine BattleRoyaleController::ResultAfter(int seconds) {
    co_await Seconds(float(seconds));
    MatchOver(GetMatchResult());
}
void BattleRoyaleController::MatchOver(MatchResult result) {
    if (IsActive && result == MatchResult::Win) TakePlace(1);
    OnMatchComplete();
}
void BattleRoyaleController::OnMatchComplete() {
    if (IsActive) TakePlace(PlaceNow());
    BaseMatchController::OnMatchComplete();
}
void BattleRoyaleController::KeepResults(MatchResult result) const {
    BaseMatchController::KeepResults(result);
    BattleResults::Place = _place;
    BattleResults::PlayersOnStart = _playersOnStart;
    BattleResults::Built = myCreatedProps;
    BattleResults::Mined = myMinedContainers;
}
void BattleRoyaleController::ShowFinishPanel(MatchResult) {
    isObserve = false;
    playerState = PlayerState::MATCH_OVER;
    if (MenuController::Instance) MenuController::Instance->CloseAll();  // a pause would look out behind it
    MenuEvents::OpenMenuEvent(MenuType::BattleRoyaleFinish);
    if (_place == 1) Start(EndThisMatch());
}
void BattleRoyaleController::OnMatchAbandoned() {
    if (IsActive && Life::Mine().isOver) TakePlace(PlaceNow());
    BaseMatchController::OnMatchAbandoned();
    StopAll();
    CancelCalls("BRDisconected");
}

// --- The end for all

// Of mates the last one says it.
Routine BattleRoyaleController::EndThisMatch() {
    if (GetNumAlivePlayers() == 1) Object()->Get<NetworkView>()->Call("BRDisconected", NetworkView::Target::Others);
    co_await NextFrame();
    co_await NextFrame();
    BRDisconected();
}
// Who still lives knows better.
void BattleRoyaleController::BRDisconected() {
    if (!_place) return;
    MatchOver(GetMatchResult());
    Events::BattleRoyalEnd();
    // Not in the middle of the message that says so.
    Frame::Later([] { RelayController::DisconnectFromRelay("the match is over for all"); });
}
// The last survivor's game was killed before it could say so.
void BattleRoyaleController::EndWhenNobodyLives() {
    constexpr float patience = 10;  // seconds
    if (_place && !GetNumAlivePlayers()) CallLater("BRDisconected", patience);
}
