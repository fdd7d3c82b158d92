#include "DisconnectAFKController.h"

#include <algorithm>

#include "Battle.h"
#include "BattleController.h"
#include "Engine/Data/Localization.h"
#include "Engine/Input/Input.h"
#include "Engine/Program/Program.h"
#include "Engine/Program/Setting.h"
#include "Events.h"
#include "InterfaceSoundController.h"
#include "LostWay.h"
#include "Messages.h"
#include "ModeRules.h"
#include "RelayController.h"
#include "ReturnToRoom.h"
#include "RunningMatch.h"

// Two games on one screen are never both in front, and a driven one may stand still.
// 0: whoever is away or idle stays in the room; 1: not even in a driven game
static const Setting<int> watchAbsence("WatchAbsence", -1);
bool DisconnectAFKController::IsWatched() {
    return watchAbsence < 0 ? !std::ranges::count(Program::Arguments(), "--drive") : watchAbsence;
}

bool DisconnectAFKController::MayWait() { return ModeController::Rules().isFriendly && Relay::OtherPlayers().empty(); }

void DisconnectAFKController::OnFirstRun() {
    if (!ModeController::isOnline) return;
    if (!Relay::Room()) return Battle::Leave(WhyOut("rooms.lost"));  // while the map was loading
    Relay::AddReceiver(Object());
    if (!ModeController::Rules().gathersAll) Object()->Add<ReturnToRoom>();
}

// --- The player is away

void DisconnectAFKController::OnPause(bool paused) {
    if (ModeController::Rules().gathersAll)
        Watch(paused, RunningMatch::Now && RunningMatch::Now->IsGathering() ? 20 : 10);
}
// Phones halt what isn't in front. The room needs somebody who is awake.
void DisconnectAFKController::OnFocus(bool focused) {
    const std::vector<Relay::Player> others = Relay::OtherPlayers();
    if (!focused && Input::IsPhoneLike() && !others.empty()) Relay::MakeMaster(others[0]);
    if (!ModeController::Rules().gathersAll) Watch(!focused, _patience);
}
void DisconnectAFKController::Watch(bool away, float patience) {
    if (!away) {
        Relay::KeepConnected();  // also on his way into another room, by the same line
        Relay::RefreshClock();
        CallLater("ForgetAbsence", 1);  // if the way was cut meanwhile, he hears of it now
    } else if (Relay::Room() && IsWatched() && !MayWait()) {
        _wasAway = true;
        Relay::DisconnectAfter(patience);
    }
}
// Whoever is left alone while he is away may wait, too.
void DisconnectAFKController::OnPlayerLeft(const Player&) {
    if (MayWait()) Relay::KeepConnected();
}

// --- The way to the others is lost

std::string DisconnectAFKController::WhyOut(const std::string& elsewhere) const {
    return _wasAway || RelayController::HasJustSlept() ? Localization::Text("rooms.away") : LostWay::Why(elsewhere);
}

// Whoever is out and looks on loses it too.
void DisconnectAFKController::OnDisconnected() {
    const bool looksOn = RunningMatch::Now && RunningMatch::Now->LooksOn();
    if (RelayController::HasLeft() || !(BattleController::IsBattleActive() || looksOn)) return;
    Events::OnMyPlayerDisconnected();
    InterfaceSoundController::StopLoopSound();
    if (const Ref<ReturnToRoom> way = Object()->Get<ReturnToRoom>()) way->Begin();
    else EndBattle(WhyOut("0135"));
}

// Where nobody comes back he has his result now. Before it begins nothing is lost yet.
void DisconnectAFKController::EndBattle(const std::string& why) {
    const Ref<BaseMatchController> match = BattleController::GetController();
    if (!match || !ModeController::Rules().gathersAll || match->IsGathering()) return Battle::Leave(why);
    match->ForceCompleteMatch();
    Events::BattleRoyalEnd();
    RelayController::DisconnectFromRelay(why);
    Messages::Show(why, 6);
}
