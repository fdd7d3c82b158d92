/*
 * Starts the match of the current mode and answers who takes part in it. StartBattle adds the
 * mode's controller to its own object, initializes it and only then announces the match.
 * GetPlayerList and RecordOf take their records from that controller.
 */
#include "BattleController.h"

#include "ArenaController.h"
#include "Events.h"

void BattleController::OnFirstRun() {
    _instance = this;
    Relay::AddReceiver(Object());
    StartBattle();
}

void BattleController::StartBattle() {
    ConnectingSeconds = PropManager::GetConfigIntByPlatform("ConnectSeconds");
    MyId = Relay::LocalPlayer()->ActorNumber();
    switch (ModeController::Mode) {
        // Returns before there is a controller, so neither Init nor MatchStarted is called in this
        // mode.
        case GameMode::BuilderMode:
            return;
        case GameMode::Arena:
            _controller = Object()->Add<ArenaController>();
            break;
        default:
            return Log::Error("No match can be played in the mode " + std::to_string(ModeController::ModeGame()));
    }
    _controller->Init();
    Events::MatchStarted();
}

std::vector<BattleController::Participant> BattleController::GetPlayerList(bool sorting) {
    const Ref<BaseMatchController> controller = GetController();
    if (!controller) return {};
    std::vector<Participant> list = controller->IsActive ? controller->ActivePlayerList() : controller->AllPlayerList();
    // 5 kills with 2 deaths stand before 5 with 3, and both before 4 with 0. The sort is stable,
    // so full ties keep the controller's order.
    const auto isBetter = [](const Participant& a, const Participant& b) { return a->Kills != b->Kills ? a->Kills > b->Kills : a->Deaths < b->Deaths; };
    if (sorting) std::ranges::stable_sort(list, isBetter);
    return list;
}
BattleController::Participant BattleController::RecordOf(const std::shared_ptr<RelayPlayer>& player) {
    const std::vector<Participant> list = GetPlayerList(false);
    const auto found = std::ranges::find(list, std::to_string(player->ActorNumber()), &VirtualPlayer::Id);
    // Whoever isn't in the list, as everybody is while there is no controller, gets a record made
    // from the player himself.
    return found == list.end() ? VirtualPlayer::Of(player) : *found;
}

void BattleController::OnPlayerPropertiesChanged(const std::shared_ptr<RelayPlayer>& player, const RelayProperties& changed) {
    Events::OnPlayerPropertiesChange(player, changed);
}
