#include "HamsterInvasionController.h"

void HamsterInvasionController::TriggerStartMission(int) {}
void HamsterInvasionController::TriggerStartBossFight() {}
void HamsterInvasionController::DeactivateGame(bool) {}
void HamsterInvasionController::EndGame() {}
std::string HamsterInvasionController::GetTimeOfRound() { return {}; }
