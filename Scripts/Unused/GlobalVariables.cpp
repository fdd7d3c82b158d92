/*
 * Destroys what GlobalVariables::listDestroy holds when the battle is left.
 */
#include "GlobalVariables.h"

#include "Engine/Events/AlwaysHears.h"
#include "Events.h"

static void DestroyListed() {
    // The list is emptied before the loop, so additions made during it can't disturb it.
    for (const Ref<SceneObject>& object : std::exchange(GlobalVariables::listDestroy, {}))
        if (object) object->Destroy();
}
static const AlwaysHears destroys(&Events::onBattleLeft, &DestroyListed);
