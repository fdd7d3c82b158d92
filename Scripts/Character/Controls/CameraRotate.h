#pragma once
#include "Engine/Maths/Vector.h"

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

// A finger that came down on the right half of the screen, wherever it goes then.
class MobileCameraRotate : public CameraRotate {
public:
    Vector3 DoRotate() override;
    float GetAimSensitivity() const override { return 600; }  // a unit is the height or the width of the screen

private:
    int touchId = -1;
};
