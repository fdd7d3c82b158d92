/*
 * Adds the timer, takes its plan as the end of the warm-up, and enters the players present at Init
 * as active.
 */
#include "BattleRoyaleController.h"

void BattleRoyaleController::Init() {
    instance = this;
    _timer = Object()->Add<BattleRoyaleTimer>();
    BattleRoyaleTimer::onPlan.Add({this, &BattleRoyaleController::WarmUpOver});
    BaseMatchController::Init();
    for (const Relay::Player& player : Relay::Players()) _active.push_back(VirtualPlayer::Of(player));
}
void BattleRoyaleController::StartMatch() {
    BaseMatchController::StartMatch();
    _timer->StartNewMatch();
}
void BattleRoyaleController::WarmUpOver() {
    // Set before the handlers are told, so IsPlayerInUfo already holds for them.
    startPlayerState = StartPlayerState::IN_UFO;
    onWarmUpEnd();
}
