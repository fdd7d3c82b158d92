#include "GlobalVariables.h"

#include "Events.h"

static void DestroyListed() {
    for (const Ref<SceneObject>& object : std::exchange(GlobalVariables::listDestroy, {}))
        if (object) object->Destroy();
}
static const bool destroys = (Events::onBattleLeft.Add(&DestroyListed), true);
