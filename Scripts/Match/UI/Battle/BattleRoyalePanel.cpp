#include "BattleRoyalePanel.h"

#include "BattleRoyaleController.h"
#include "BattleRoyaleScene.h"
#include "ClockText.h"
#include "Engine/Data/Localization.h"
#include "Engine/Data/StoredSettings.h"
#include "Engine/Rooms/Relay.h"
#include "Engine/Sound/Sounds.h"
#include "GroupController.h"
#include "InterfaceController.h"
#include "Life.h"
#include "MinimapController.h"
#include "ModeController.h"
#include "ModeRules.h"
#include "PlayerFlightController.h"
#include "RoomClock.h"
#include "ScoreSwitch.h"
#include "UserData.h"

using Storm = BattleRoyaleTimer::StormState;
using Phase = BattleRoyaleController::StartPlayerState;

void BattleRoyalePanel::OnCreated() {
    BattleRoyaleTimer::onState.Add({this, &BattleRoyalePanel::UpdateState});
    BattleRoyaleTimer::onTimeLeft.Add({this, &BattleRoyalePanel::ShowTimeLeft});
    BattleRoyaleTimer::onStorm.Add({this, &BattleRoyalePanel::ShowCourse});
    RunningMatch::onGathered.Add({this, &BattleRoyalePanel::WarmUpOver});
    PlayerFlightController::onLanding.Add({this, &BattleRoyalePanel::HelpNewcomer});
}

static bool HasMap() { return MinimapController::instance && MinimapController::instance->Object()->IsActive(); }
static bool IsWon() {
    return BattleRoyaleController::instance && BattleRoyaleController::instance->GetMatchResult() == MatchResult::Win;
}
// From the player's end to his result it stands where announcements do.
static bool ReadsPlace() { return RunningMatch::IsOn() && RunningMatch::Now->HasPlace(); }
// Not behind the result, but for whoever looks on after it: he has the map again.
static bool IsFollowed() {
    return BattleRoyaleController::instance && (BattleRoyaleController::instance->IsActive || HasMap());
}

void BattleRoyalePanel::OnFrame() {
    const Ref<BattleRoyaleController>& match = BattleRoyaleController::instance;
    if (!match) return;
    const bool isWarmUp = match->startPlayerState == Phase::WARM_UP;
    _warmUp->SetActive(isWarmUp && match->IsActive && !ScoreSwitch::IsShown());
    for (const Ref<SceneObject>& one : _stats) one->SetActive(!isWarmUp && IsFollowed());
    _storm->SetActive(!isWarmUp && HasMap() && !MinimapController::instance->bigSizeOfMap);

    const std::string alive = std::to_string(match->GetNumAlivePlayers());
    _lastPlayers->SetText(alive);
    if (!isWarmUp) WarnOfLast(match->GetNumAlivePlayers());
    if (isWarmUp && Relay::Room()) _gathered->SetText(alive + " / " + std::to_string(Relay::Room()->maxPlayers));
    ShowJump();
    HelpWhoFloats();
}

// --- In the air
static const char* DeedOf(Phase way) {
    if (way == Phase::IN_UFO) return "royale.jump";
    return way == Phase::FLY_FREE ? "royale.open" : "royale.letGo";
}
void BattleRoyalePanel::ShowJump() const {
    const Ref<PlayerFlightController>& flight = PlayerFlightController::instance;
    const bool mayJump = BattleRoyaleController::instance->IsActive && flight && flight->MayJump();
    _buttonOut->SetActive(mayJump);
    ShowWaitForLand();
    if (!mayJump) return;
    _deed->SetText(Localization::Text(DeedOf(BattleRoyaleController::instance->startPlayerState)));
}
// On the carrier, while only the sea lies below.
void BattleRoyalePanel::ShowWaitForLand() const {
    const Ref<BattleRoyaleScene>& scene = BattleRoyaleScene::instance;
    const bool rides = scene && BattleRoyaleController::IsPlayerInUfo() && BattleRoyaleController::instance->IsActive;
    const float seconds = rides ? scene->SecondsToLand() : 0;
    _beforeJump->SetActive(seconds > 0);
    if (seconds > 0) _untilJump->SetText(Localization::Text("royale.jumpIn", ClockText(int64_t(std::ceil(seconds)))));
}
void BattleRoyalePanel::Jump() {
    if (const Ref<PlayerFlightController>& flight = PlayerFlightController::instance; flight && flight->MayJump())
        flight->Jump();
}

// --- The storm
static std::string TextOf(Storm state, int64_t seconds) {
    switch (state) {
        case Storm::WAITPLAYERS:
            return Localization::Text("0134");
        case Storm::WAITFORSHOWSTORM:
            return Localization::Text("1035", ClockText(seconds));
        case Storm::WAITREDUCE:
            return Localization::Text("1036", ClockText(seconds));
        case Storm::REDUCE:
            return Localization::Text("1037");
    }
    return "";
}

// Whoever has won has nothing to fear any more, and hears his tune.
static void Announce(const std::string& text, const char* icon, const Sound* sound) {
    if (!IsFollowed() || IsWon() || ReadsPlace()) return;
    if (InterfaceController::instance) InterfaceController::instance->Announce(text, icon);
    Sounds::Play(sound);
}

static const char* const landings = "Landings";
// Whoever has left before the take-off has seen nothing yet. Games of before have only counted how often he came.
static int Landings() {
    StoredSettings& kept = StoredSettings::Account();
    return kept.Get(landings, UserData::Score ? kept.Get("BRtimes", 1) - 1 : 0);
}
static bool IsNewcomer() {
    constexpr int few = 2;  // then he knows
    return Landings() < few;
}
void BattleRoyalePanel::HelpNewcomer() {
    if (IsNewcomer()) Announce(Localization::Text("royale.findLoot"), "battle", _clipHint);
    StoredSettings::Account().Set(landings, Landings() + 1);
}
// Whoever opens his glider at once hangs in the air for more than a minute, until the storm is there. Once he has let
// go he knows.
void BattleRoyalePanel::HelpWhoFloats() {
    constexpr float patience = 3;
    const Ref<PlayerFlightController>& flight = PlayerFlightController::instance;
    const bool glides = BattleRoyaleController::instance->startPlayerState == Phase::FLY_PARASHUTE;
    const bool mayLetGo = glides && flight && flight->MayJump();
    if (!mayLetGo) return void(_floats = _floats > 0 ? patience : 0);
    const float before = std::exchange(_floats, _floats + Time::Delta());
    if (before < patience && _floats >= patience && IsNewcomer())
        Announce(Localization::Text("royale.floats"), "battle", _clipHint);
}

// In the air there are no steps to hear, and whoever lands among a few has known it since.
void BattleRoyalePanel::WarnOfLast(int alive) {
    constexpr int few = 4;
    const bool wasFew = std::exchange(_isFew, alive <= few);
    if (_isFew && !wasFew && BattleRoyaleController::IsPlayerFighting())
        Announce(Localization::Text("hint.last"), "kills", _clipHint);
}

void BattleRoyalePanel::WarmUpOver() {
    _lastSeconds->Object()->SetActive(false);
    const Ref<SceneObject> first = _course->Child(0);
    constexpr size_t most = 13;  // more have no room; others have planned them
    const size_t circles = std::min(most, BattleRoyaleController::instance->Timer()->Plan().zoneCycles.size());
    for (size_t i = 2; i < circles; i++) Copy(first, At(_course));  // the last one is none
    const bool partsSquads = GroupController::Size() > 1 && !ModeController::isTeamMode;
    if (partsSquads) return Announce(Localization::Text("royale.squad"), "squad", _clipBegins);
    const char* const greeting = ModeController::Rules().greeting;
    if (*greeting) Announce(Localization::Text(greeting), "carrier", _clipBegins);
}

// After the last circle the storm waits for nothing more.
void BattleRoyalePanel::UpdateState(Storm state, int64_t seconds) {
    _state = state;
    _lasts = seconds;
    _stateLabel->SetText(TextOf(state, seconds));
    if (state == Storm::WAITREDUCE && seconds > 0)
        Announce(Localization::Text("royale.newCircle", ClockText(seconds)), "storm", _clipCircle);
    if (state == Storm::REDUCE)
        Announce(Localization::Text(seconds > 0 ? "royale.stormMoves" : "royale.allStorm"), "storm", _clipStorm);
}

static int64_t SecondsToEnd() {
    return BattleRoyaleController::instance->Timer()->Plan().End() - RoomClock::GetServerTime();
}
void BattleRoyalePanel::ShowTimeLeft(int64_t seconds) {
    const int64_t before = std::exchange(_timeLeft, seconds);
    if (before == seconds) return;
    _stateLabel->SetText(TextOf(_state, seconds));
    if (_state == Storm::WAITPLAYERS)
        _takeOff->SetText(Localization::Text(seconds ? "royale.takeOff" : "0134", ClockText(seconds)));
    else _labelTimer->SetText(ClockText(SecondsToEnd()));
    constexpr int64_t last = 10;
    const bool isNear = seconds > 0 && seconds <= last && seconds < _lasts;  // how it begins has its own sound
    const bool counts = isNear && _state != Storm::REDUCE && IsFollowed() && !Life::Mine().isOver && !IsWon();
    if (counts) CountDown(before - seconds == 1);
    else if (seconds > last || !seconds) _lastSeconds->Object()->SetActive(false);  // all wait for somebody once more
}

// Before the take-off all are heard; before a circle moves the last three, by who has to run.
static bool IsHeard(Storm state, int64_t second) {
    constexpr int64_t few = 3;
    using Place = BattleRoyaleController::PlayerState;
    const bool isSafe = BattleRoyaleController::instance->playerState == Place::GAME_INSIDE_LITTLE_CIRCLE;
    return state == Storm::WAITPLAYERS || (state == Storm::WAITREDUCE && second <= few && !isSafe);
}

// The last seconds of a wait are felt by who still has something to lose. A
// wait that is put off or cut short jumps within a second, and would stumble.
void BattleRoyalePanel::CountDown(bool hasPassed) const {
    if (hasPassed && IsHeard(_state, _timeLeft)) Sounds::Play(_clipSecond);
    if (_state != Storm::WAITPLAYERS) return _storm->Get<WidgetMotion>()->Play("second passes");
    _lastSeconds->SetText(std::to_string(_timeLeft));
    _lastSeconds->Object()->SetActive(true);
    _lastSeconds->Object()->Get<WidgetMotion>()->Play("banner comes");
}

void BattleRoyalePanel::ShowCourse(const ZoneCycles&, const ZoneCycles&, float share) {
    const int circle = BattleRoyaleController::instance->Timer()->CurrentCircle();
    for (int i = 0; i <= circle && i < _course->ChildCount(); i++)
        _course->Child(i)->Get<ProgressBar>()->SetValue(i < circle ? 1 : share);
}
