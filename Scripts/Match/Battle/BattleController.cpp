/*
 * Adds the chosen mode's match to its own object, starts it, and passes what the room tells on as
 * game events, which the match hears.
 */
#include "BattleController.h"

#include "Engine/Rooms/Relay.h"
#include "Events.h"
#include "ModeRules.h"

void BattleController::OnFirstRun() {
    _instance = this;
    // Stands before StartBattle, so that what the room tells while the match begins is already
    // received.
    Relay::AddReceiver(Object());
    // Its scene stays while the next map loads: what happens in that room isn't of this match.
    Events::onBattleLeft.Add({this, [this] { Relay::RemoveReceiver(Object()); }});
    StartBattle();
}

void BattleController::StartBattle() {
    ConnectingSeconds = ConfigurationValues::GetConfigIntByPlatform("ConnectSeconds");
    MyId = Relay::LocalPlayer()->ActorNumber();
    if (!ModeController::IsInBattle) return;  // he left while it appeared
    const Class* const match = ModeController::Rules().match;
    if (!match) return Log::Error("No match can be played in the mode " + std::to_string(ModeController::ModeGame()));
    // The cast isn't checked: the class in the rules must derive from BaseMatchController. The
    // pointer is set before Begin, so whoever asks GetController during the start finds the match.
    _controller = static_cast<BaseMatchController*>(&Object()->Add(*match));
    _controller->Begin();
}

std::vector<BattleController::Participant> BattleController::GetPlayerList(bool sorting) {
    const Ref<BaseMatchController> controller = GetController();
    if (!controller) return {};
    return sorting ? controller->Ranked() : controller->Listed();
}

// --- Told by the rooms
void BattleController::OnPlayerJoined(const std::shared_ptr<RelayPlayer>& player) { Events::OnPlayerConnected(player); }
// Through these events a player's coming and going reaches the match's list of participants.
void BattleController::OnPlayerLeft(const std::shared_ptr<RelayPlayer>& player) { Events::OnPlayerDisonnected(player); }
void BattleController::OnRoomPropertiesChanged(const RelayProperties&) { Events::CustomRoomPropertiesChange(); }
void BattleController::OnPlayerPropertiesChanged(
    const std::shared_ptr<RelayPlayer>& player, const RelayProperties& changed) {
    Events::OnPlayerPropertiesChange(player, changed);
}
