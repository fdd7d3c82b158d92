/*
 * Stores health and armor before telling of a change, so handlers read the new value, and clears
 * up listed objects when a battle is left.
 */
#include "GlobalVariables.h"

#include "Events.h"

void GlobalVariables::SetPlayerHealth(float health) {
    if (std::exchange(_health, health) != health) Events::onHealthChanged();
}
void GlobalVariables::SetPlayerArmor(float armor) {
    if (std::exchange(_armor, armor) != armor) Events::onArmorChanged();
}

static void DestroyListed() {
    // The list is emptied first, so the loop walks a copy that nothing else can change.
    for (const Ref<SceneObject>& object : std::exchange(GlobalVariables::listDestroy, {}))
        if (object) object->Destroy();
}
static const bool destroys = (Events::onBattleLeft.Add(&DestroyListed), true);

bool GlobalVariables::InGaragePlayer() { return Scenes::Active().Name() == "GaragePlayer"; }
