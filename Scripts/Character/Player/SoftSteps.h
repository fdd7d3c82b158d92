#pragma once
#include "Engine/Engine.h"
#include "Engine/Physics/Motor.h"

// A character is on a step at once; his figure, which this stands on, and
// whoever sees with it, follow within 0.13 s. On a lift they stay with him.
class SoftSteps : public Component {
    Ref<Motor> _motor;
    Ref<CharacterController> _feet;
    float _height = 0;  // that he has climbed by himself, when the last frame ended
    bool _grounded = false;

    float Climbed() const { return _motor->Object()->Position().y - _feet->Lifted(); }
    void OnFirstRun() override;
    void OnFrame() override;

    DESCRIBE(SoftSteps, (Component), (), (_motor))
};
