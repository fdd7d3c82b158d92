/*
 * Turns the keys or a joystick on the screen into the direction in which the player walks.
 * CrossPlatformMoveController chooses one of the two controllers when it is created and asks it
 * for the direction at each frame. The one for phones follows a single finger by touchId, from its
 * start until it is lifted, and moves the joystick with it.
 */
#include "MoveController.h"

#include "Engine/Input/Input.h"
#include "Engine/Program/Window.h"
#include "Events.h"
#include "GlobalVariables.h"
#include "MenuController.h"
#include "PlayerManager_2.h"
#include "PlayerSettings.h"

Vector3 DesktopMoveController::InputMovement() {
    return MenuController::IsAnyOpened() ? Vector3() : NormalizeVector({Input::Axis("Horizontal"), 0, Input::Axis("Vertical")});
}

MobileMoveController::MobileMoveController(float radius, const Ref<SceneObject>& joystickControl, const Ref<SceneObject>& joystick)
    : radius(radius), joystickControl(joystickControl), joystick(joystick), _rest(joystick->LocalPosition()) {
    OnControlUpdate();
}
// A hidden joystick still appears while a finger holds it.
void MobileMoveController::OnControlUpdate() { joystick->SetActive(!PlayerSettings::HideJoystick || touchId >= 0); }

void MobileMoveController::TouchBegan(const Vector2& place) {
    if (!PlayerSettings::HideJoystick) return;
    // Pixels become interface units, of which the window's height has 720, counted from its
    // middle. In a window of 2560 by 1440, a touch at 640, 360 lands at -320, -180.
    const float units = 720 / float(Window::Height());
    joystick->SetLocalPosition({(place.x - float(Window::Width()) / 2) * units, (place.y - float(Window::Height()) / 2) * units, 0});
    joystick->SetActive(true);
}
void MobileMoveController::TouchEnded() {
    // This has to come before OnControlUpdate, which would otherwise take the finger as still held
    // and leave a hidden joystick showing.
    touchId = -1;
    joystickControl->SetLocalPosition({});
    joystick->SetLocalPosition(_rest);
    OnControlUpdate();
}

Vector3 MobileMoveController::InputMovement() {
    const auto& touches = Input::Touches();
    // Only a touch that begins in the left half is taken, and none while another is held, so a
    // second finger can't steal the joystick.
    for (const Touch& touch : touches)
        if (touchId < 0 && touch.phase == TouchPhase::Began && touch.position.x < float(Window::Width()) / 2) {
            touchId = touch.finger;
            TouchBegan(touch.position);
        }
    const auto tracked = std::ranges::find(touches, touchId, &Touch::finger);
    // A finger that is no longer in the list counts as lifted, even if its end was never reported.
    if (tracked == touches.end() || tracked->phase == TouchPhase::Ended || tracked->phase == TouchPhase::Canceled) {
        if (touchId >= 0) TouchEnded();
        return {};
    }
    const float units = 720 / float(Window::Height());
    const Vector3 finger{(tracked->position.x - float(Window::Width()) / 2) * units, (tracked->position.y - float(Window::Height()) / 2) * units, 0};
    Vector3 away = finger - joystick->LocalPosition();
    // The knob stays within the radius but keeps its direction: with radius 100, a finger at 300,
    // 400 from the middle puts it at 60, 80.
    if (away.Length() > radius) away = away.Normalized() * radius;
    joystickControl->SetLocalPosition(away);
    return NormalizeVector(Vector3{away.x, 0, away.y} / radius);
}

void CrossPlatformMoveController::OnCreated() {
    if (Input::IsPhoneLike()) moveComponent = std::make_unique<MobileMoveController>(radius, joystickControl, joystick);
    else {
        joystick->SetActive(false);
        moveComponent = std::make_unique<DesktopMoveController>();
    }
    Events::onChangeControl.Add({this, [this] { moveComponent->OnControlUpdate(); }});
}
void CrossPlatformMoveController::OnFrame() {
    const Ref<SceneObject>& me = GlobalVariables::myPlayer;
    // The input is relative to the player, so his rotation turns it into a direction in the world.
    if (me) me->Get<PlayerManager_2>()->SetMoveDirection(me->Rotation() * moveComponent->InputMovement());
}
