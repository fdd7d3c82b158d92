#pragma once
#include "Engine/Engine.h"
#include "Engine/Physics/Motor.h"

// A character is on a step at once; his figure, which this stands on, and whoever sees with it, follow within 0.13 s.
class SoftSteps : public Component {
    Ref<Motor> _motor;
    float _height = 0;  // of the character when the last frame ended
    bool _grounded = false;

    void OnFirstRun() override;
    void OnFrame() override;

    DESCRIBE(SoftSteps, (Component), (), (_motor))
};
