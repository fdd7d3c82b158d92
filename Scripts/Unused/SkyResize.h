#pragma once
#include "Engine/Drawing/Camera.h"
#include "Engine/Engine.h"

// Keeps a dome of the sky at the edge of what the camera sees, however far that is at this quality.
class SkyResize : public Component {
public:
    float standartRadius = 1;  // of the dome at its own size
    float offset = 0;

private:
    void OnFrame() override {
        const Ref<Camera> camera = Camera::Main();
        if (camera) Object()->SetLocalScale(Vector3::One * (camera->farPlane / (standartRadius + offset)));
    }

    DESCRIBE(SkyResize, (Component), (standartRadius, offset))
};
