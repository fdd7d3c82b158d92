#pragma once
#include "CharacterController.h"

// Moves a character as its input asks: runs, jumps, falls. Its speeds can change at any time.
class Motor : public Component {
public:
    bool canControl = true;
    Vector3 inputMoveDirection;  // in the world; at most 1 long
    bool inputJump = false;
    float maxForwardSpeed = 6, maxSidewaysSpeed = 6, maxBackwardSpeed = 6;  // meters a second
    float maxFallSpeed = 20;                                                // below 0 it lifts at least that fast
    float baseHeight = 1.1f;                                                // of a jump, in meters
    float gravity = 20;

    bool IsGrounded() const;
    const Vector3& Velocity() const { return _velocity; }
    void SetVelocity(const Vector3& velocity) { _velocity = velocity; }

private:
    Ref<CharacterController> _controller;
    Vector3 _velocity;
    bool _jumped = false;

    void OnActivated() override;
    void OnFrame() override;
    Vector3 WantedVelocity() const;

    DESCRIBE(Motor, (Component),
        (canControl, inputMoveDirection, inputJump, maxForwardSpeed, maxSidewaysSpeed, maxBackwardSpeed, maxFallSpeed,
            baseHeight, gravity, IsGrounded, Velocity, SetVelocity))
};
