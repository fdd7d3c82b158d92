/*
 * Switches the storm's objects on and off, and warns a living player who enters it.
 */
#include "StormEffectController.h"

#include "Engine/Data/Localization.h"
#include "GlobalVariables.h"
#include "PropManager.h"

void StormEffectController::ActivateEffects(bool state) {
    constexpr float again = 20, stays = 4;  // seconds
    if (std::exchange(_isOn, state) == state) return;
    for (const Ref<SceneObject>& one : activateGO) one->SetActive(state);
    // Whoever leaves and returns within 20 seconds gets the objects again, but no second message.
    if (!state || GlobalVariables::isDead || Time::Now() < _warned + again) return;
    _warned = Time::Now();
    PropManager::SendGlobalMessage(Localization::Text("royale.inStorm"), stays);
}
