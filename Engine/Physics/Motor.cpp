#include "Motor.h"

#include "Engine/Time/Time.h"

bool Motor::IsGrounded() const { return _controller && _controller->IsGrounded(); }

void Motor::OnActivated() { _controller = Object()->Get<CharacterController>(); }

// The input asks for a share of the speed of its own direction: ahead, aside and back may differ.
Vector3 Motor::WantedVelocity() const {
    if (!canControl) return {};
    Vector3 wanted = Object()->DirectionToLocal({inputMoveDirection.x, 0, inputMoveDirection.z});
    if (wanted.SquaredLength() > 1) wanted = wanted.Normalized();
    if (wanted == Vector3::Zero) return {};
    const float along = wanted.z > 0 ? maxForwardSpeed : maxBackwardSpeed;
    // The longest way in this direction that stays within the ellipse of the speeds.
    const Vector3 way = wanted.Normalized();
    const float x = maxSidewaysSpeed > 0 ? way.x / maxSidewaysSpeed : 0;
    const float z = along > 0 ? way.z / along : 0;
    const float stretch = std::sqrt(x * x + z * z);
    return stretch > 0 ? Object()->DirectionToWorld(wanted * (1 / stretch)) : Vector3();
}

void Motor::OnFrame() {
    const float seconds = Time::Delta();
    if (!_controller || !_controller->IsActive() || seconds <= 0) return;

    const bool grounded = _controller->IsGrounded();
    const float haste = (grounded ? 45 : 12) * seconds;  // quick on the ground, sluggish in the air
    const Vector3 change = WantedVelocity() - Vector3{_velocity.x, 0, _velocity.z};
    _velocity += change.Length() <= haste ? change : change.Normalized() * haste;

    _jumped = _jumped && inputJump;
    if (grounded) {
        _velocity.y = 0;
        if (inputJump && canControl && !_jumped) _velocity.y = std::sqrt(2 * gravity * baseHeight);
        _jumped = inputJump;
    }
    const float before = _velocity.y;
    if (!grounded || before > 0) _velocity.y -= gravity * seconds;
    _velocity.y = std::max(_velocity.y, -maxFallSpeed);

    const float height = Object()->Position().y;
    _controller->Move({_velocity.x * seconds, (before + _velocity.y) / 2 * seconds, _velocity.z * seconds});
    // A ceiling ends the rise.
    if (before > 0 && Object()->Position().y - height < (before + _velocity.y) / 2 * seconds * 0.5f)
        _velocity.y = std::min(0.f, _velocity.y);
}
