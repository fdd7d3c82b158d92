#pragma once
#include "CameraController.h"

// Darkens everything round the scope while the player looks through a long one.
class ScopeCover : public Component {
    Ref<SceneObject> _cover;

    void OnAfterUpdates() override { _cover->SetActive(CameraController::IsInTube()); }

    DESCRIBE(ScopeCover, (Component), (), (_cover))
};
