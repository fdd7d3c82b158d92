#pragma once
#include "Engine/Engine.h"

// Hangs where a point goes, upright, and turns.
class Lantern : public Component {
    Ref<SceneObject> alwaysPos;
    float yRotation = 0;  // degrees

    void OnFrame() override {
        constexpr float speed = 50;
        if (alwaysPos) Object()->SetPosition(alwaysPos->Position());
        yRotation += speed * Time::Delta();
        Object()->SetEulerAngles({0, yRotation, 0});
    }

    DESCRIBE(Lantern, (Component), (), (alwaysPos, yRotation))
};
