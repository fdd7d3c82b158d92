#include "BossFight.h"

#include "Boss.h"
#include "Engine/Data/Localization.h"
#include "HamsterInvasionController.h"
#include "Turret.h"

void BossFight::Setup() {
    if (bossAI) bossAI->SetupSpecs();
}

// Light falls from where it will be.
void BossFight::StartFight() {
    if (!std::exchange(_announced, true)) Start(Begin());
}
Routine BossFight::Begin() {
    HamsterInvasionController::onSay(Localization::Text("story.boss"));
    if (lightColumn) lightColumn->SetActive(true);
    co_await Seconds(0.5f);
    if (HamsterInvasionController::IsDecided() || !bossAI) co_return;
    bossAI->Object()->SetActive(true);
    bossAI->ForceEnable();
    for (const Ref<Turret>& turret : turrets)
        if (turret) turret->CheckPlayerHasCard();
    started = true;
}

void BossFight::EndFight() {
    if (HamsterInvasionController::instance) HamsterInvasionController::instance->EndGame();
}
void BossFight::Stop() {
    for (const Ref<Turret>& turret : turrets)
        if (turret) turret->SwitchState(Turret::State::DISABLED);
    if (bossAI && bossAI->Now() == Boss::State::COMBAT) bossAI->SwitchState(Boss::State::IDLE);
}
