#pragma once
#include "Collider.h"
#include "Rigidbody.h"

// A driven wheel below a Rigidbody: a spring that carries the body, and a tire that pushes it along the ground.
class WheelCollider : public Component {
public:
    float radius = 0.4f;
    float suspension = 0.3f;          // meters that the spring gives way
    float spring = 400, damper = 25;  // newtons for each kilogram of the body, by meters and by meters a second
    float motorTorque = 0, brakeTorque = 0;
    float steerAngle = 0;  // degrees
    float grip = 1.2f;

    bool IsGrounded() const { return _grounded; }

private:
    bool _grounded = false;
    float _pressed = 0;  // meters, in the last step

    void OnPhysicsStep() override;

    DESCRIBE(WheelCollider, (Component),
        (radius, suspension, spring, damper, motorTorque, brakeTorque, steerAngle, grip, IsGrounded))
};
