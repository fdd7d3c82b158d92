#pragma once
#include "Engine/Engine.h"

// Stays with the eye, and turns with it to the side, so that rain and wind are wherever one looks.
class StormFollowEffects : public Component {
    void OnActivated() override { OnAfterUpdates(); }
    void OnAfterUpdates() override {
        const Ref<Camera> camera = Camera::Main();
        if (!camera) return;
        Object()->SetPosition(camera->Object()->Position());
        Object()->SetRotation(Quaternion::Euler(0, camera->Object()->Rotation().EulerAngles().y, 0));
    }

    DESCRIBE(StormFollowEffects, (Component), ())
};
