#pragma once
#include "Engine/Engine.h"
#include "Engine/Physics/Motor.h"

// The one whom the player moves: looks round with the mouse, walks, runs and jumps. On a phone the left thumb walks and the right one looks.
class Walker : public Component {
public:
    float walkSpeed = 2.5f, runSpeed = 5;  // meters a second
    float haste = 2.2f;                    // of the view: degrees for 20 pixels of the mouse, at the look speed that is usual

    Quaternion View() const { return Quaternion::Euler(_pitch, _yaw, 0); }
    float Pitch() const { return _pitch; }  // down is positive
    void Jump() { _wantsJump = true; }

private:
    Ref<Motor> _motor;
    Ref<Animator> _figure;
    float _yaw = 0, _pitch = 0;
    Vector2 _thumb;
    bool _wantsJump = false;
    Vector3 _start;

    void OnCreated() override;
    void OnActivated() override;
    void OnFrame() override;
    void Look();
    void FollowThumb();
    void Walk();
    void ComeOutOfTheSea();

    DESCRIBE(Walker, (Component), (walkSpeed, runSpeed, haste, Pitch, Jump), (_motor, _figure))
};
