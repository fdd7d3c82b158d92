#pragma once
#include "Engine/Engine.h"
#include "Thumbs.h"

// How one walks: answers the wanted way as the character sees it, x to the right and z ahead, at most 1 long.
class MoveController {
public:
    virtual ~MoveController() = default;
    virtual Vector3 InputMovement() = 0;
    virtual void OnControlUpdate() {}  // the player has changed his settings

    // Half of the way of a stick is a quarter of the speed.
    static Vector3 NormalizeVector(const Vector3& way) {
        const float length = std::min(way.Length(), 1.f);
        return way.Normalized() * (length * length);
    }
};

class DesktopMoveController : public MoveController {
public:
    Vector3 InputMovement() override;
};

// A stick that comes to where the left thumb lands, and goes back when it leaves, unless the player wants it to stay in
// its corner. With "HideJoystick" it only shows meanwhile.
class MobileMoveController : public MoveController {
public:
    MobileMoveController(float radius, const Ref<SceneObject>& joystickControl, const Ref<SceneObject>& joystick);
    Vector3 InputMovement() override;
    void OnControlUpdate() override;

private:
    void TouchBegan(const Touch& touch);
    void TouchEnded();
    Vector3 PlaceOf(Vector2 pixels) const;  // in the world of the panels

    float radius;
    Ref<SceneObject> joystickControl, joystick;  // the knob, and what it lies in
    Vector3 _rest;
    Vector2 _landed;  // where the thumb did, in pixels
    Thumbs _thumbs;
    int touchId = -1;
};

// Walks for the player, with what his device has. It stands on the screen of a battle, where the stick is.
class CrossPlatformMoveController : public Component {
private:
    float radius = 64;
    Ref<SceneObject> joystickControl, joystick;
    std::unique_ptr<MoveController> moveComponent;
    bool _hasMoved = false;  // in this battle

    void OnCreated() override;
    void OnFrame() override;

    DESCRIBE(CrossPlatformMoveController, (Component), (), (radius, joystickControl, joystick))
};
