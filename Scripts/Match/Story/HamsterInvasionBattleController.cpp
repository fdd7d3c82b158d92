#include "HamsterInvasionBattleController.h"

#include "ConfigurationValues.h"
#include "Events.h"
#include "ModeRules.h"

using Director = HamsterInvasionController;

void HamsterInvasionBattleController::Init() {
    BaseMatchController::Init();
    const auto settle = [this] {
        if (IsActive) Settle();
    };
    const auto lose = [] {
        if (Director::instance) Director::instance->Lose();
    };
    HamsterInvasionController::onDecided.Add({this, settle});
    Events::onMyPlayerDeath.Add({this, lose});
    ExpPerKill = ConfigurationValues::GetConfigIntByPlatform(ModeController::Rules().Setting("ExpForKillPlayer"));
}

// Some seconds after the player fell: whoever did it was still there to be seen. Nobody offers him to come back.
void HamsterInvasionBattleController::OnDeath() {
    if (!IsActive || Director::currentResult == MatchResult::Win) return;  // it ends by itself, in a moment
    MyDeaths++;
    if (Director::instance) Director::instance->DeactivateGame();
    ForceCompleteMatch();
}
