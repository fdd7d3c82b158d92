#include "HamsterInvasionController.h"

std::vector<bool> HamsterInvasionController::WonMissions() {
    std::vector<bool> won;
    if (instance)
        for (const Ref<SavePeople>& mission : instance->saveMissions) won.push_back(mission->state == SavePeople::State::WIN);
    return won;
}

void HamsterInvasionController::TriggerStartMission(int) {}
void HamsterInvasionController::TriggerStartBossFight() {}
void HamsterInvasionController::DeactivateGame(bool) {}
void HamsterInvasionController::EndGame() {}
std::string HamsterInvasionController::GetTimeOfRound() { return {}; }
