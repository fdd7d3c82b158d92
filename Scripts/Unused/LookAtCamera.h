#pragma once
#include <cmath>

#include "Engine/Engine.h"

// A sign on a wall that looks ahead, and leans a little toward whoever looks at it from above or below.
class LookAtCamera : public Component {
    void OnAfterUpdates() override {
        const Ref<Camera> camera = Camera::Main();
        if (!camera) return;
        const Vector3 way = camera->Object()->Position() - Object()->Position();
        if (way.Length() < 0.001f) return;
        // As many degrees as these are radians: it only leans.
        const float pitch = -std::atan2(way.y, std::hypot(way.x, way.z));
        Object()->SetLocalRotation(Quaternion::Euler(pitch, 180, 0));
    }

    DESCRIBE(LookAtCamera, (Component), ())
};
