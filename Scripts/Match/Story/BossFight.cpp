/*
 * Leads the last fight from the announcement to its end. StartFight runs Begin, which brings the
 * ship in, then wakes it and lets the turrets look for cards. Boss::Die comes back through
 * EndFight, while Stop puts turrets and ship to rest. HasBegun is true from the announcement on,
 * started only once the ship fights.
 */
#include "BossFight.h"

#include "Boss.h"
#include "Engine/Data/Localization.h"
#include "HamsterInvasionController.h"
#include "MusicContainer.h"
#include "Turret.h"

void BossFight::Setup() {
    if (bossAI) bossAI->SetupSpecs();
}

void BossFight::StartFight() {
    if (!std::exchange(_announced, true)) Start(Begin());
}
Routine BossFight::Begin() {
    if (!bossAI) co_return Log::Error("Nobody comes to the last fight");
    if (MusicContainer::instance) MusicContainer::instance->PlayTrack("Flagship");
    // Not awaited: the scene plays on its own while the ship arrives below, so skipping it doesn't
    // shorten the arrival.
    if (entrance) entrance->Start(entrance->Play());  // whoever skips it still has a moment before it is there
    co_await Start(Arrive());
    // The match may have been decided during the arrival, and then the ship must not wake.
    if (HamsterInvasionController::IsDecided()) co_return;
    HamsterInvasionController::onSay(Localization::Text(cards > 0 ? "story.boss.cards" : "story.boss.alone"));
    bossAI->ForceEnable();
    for (const Ref<Turret>& turret : turrets)
        if (turret) turret->CheckPlayerHasCard();
    started = true;
}

// One sees it from afar.
Routine BossFight::Arrive() {
    constexpr float far = 190, takes = 4.5f;  // meters, seconds
    const Ref<SceneObject> ship = bossAI->Object();
    const Vector3 place = ship->Position();
    const Vector3 from = comesFrom ? place + (comesFrom->Position() - place).Normalized() * far : place;
    ship->SetPosition(from);
    ship->SetActive(true);
    if (lightColumn) lightColumn->SetActive(true);
    for (float passed = 0; passed < takes && !HamsterInvasionController::IsDecided(); passed += Time::Delta()) {
        const float left = 1 - passed / takes;
        // The square makes it brake: halfway through the time a quarter of the way is left, 47.5
        // of 190 meters.
        ship->SetPosition(Vector3::Lerp(place, from, left * left));
        co_await NextFrame();
    }
    if (lightColumn) lightColumn->SetActive(false);
}

void BossFight::EndFight() {
    if (HamsterInvasionController::instance) HamsterInvasionController::instance->EndGame();
}
void BossFight::Stop() {
    for (const Ref<Turret>& turret : turrets)
        if (turret) turret->SwitchState(Turret::State::DISABLED);
    // A ship that has died is left alone, for SwitchState would stop its sinking.
    if (bossAI && bossAI->Now() == Boss::State::COMBAT) bossAI->SwitchState(Boss::State::IDLE);
}
