#pragma once
#include "Engine/Maths/Vector.h"
#include "Thumbs.h"

// How one turns the view. Answers pitch and yaw for this frame, in units of its device.
class CameraRotate {
public:
    virtual ~CameraRotate() = default;
    virtual Vector3 DoRotate() = 0;
    virtual float GetAimSensitivity() const = 0;  // degrees for one unit
};

class DesktopCameraRotate : public CameraRotate {
public:
    Vector3 DoRotate() override;
    float GetAimSensitivity() const override { return 8; }
};

// What a finger presses while it goes on aiming: the view follows it from the first moment.
class PressedWhileAiming {
public:
    virtual ~PressedWhileAiming() = default;
};

// Each finger that came down on the right half of the screen, wherever it goes then: whoever holds a button with one
// aims with another. On a button it may slip a little before the view follows, so that a press doesn't throw the aim
// off; only "Fire" is for aiming too.
class MobileCameraRotate : public CameraRotate {
public:
    Vector3 DoRotate() override;
    float GetAimSensitivity() const override { return 600; }  // a unit is the height of the screen, also aside
    static bool IsPress(Vector2 from, Vector2 to);            // on a button: the finger hasn't gone too far for one

private:
    struct Followed {
        int finger;
        Vector2 from;
        bool isPress;
    };
    Thumbs _thumbs;
    std::vector<Followed> _followed;

    void Begin(const Touch& touch);
};
