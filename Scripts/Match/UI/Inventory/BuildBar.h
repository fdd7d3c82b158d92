#pragma once
#include "BuildInGameController.h"

// While the player builds, the blocks stand in the place of his weapons.
class BuildBar : public Component {
    Ref<SceneObject> _weapons, slotsBuild;

    void OnCreated() override { BuildInGameController::onModeChanged.Add({this, &BuildBar::Show}); }
    void Show() {
        const bool builds = BuildInGameController::instance && BuildInGameController::instance->IsBuilding();
        _weapons->SetActive(!builds);
        slotsBuild->SetActive(builds);
    }

    DESCRIBE(BuildBar, (Component), (), (_weapons, slotsBuild))
};
