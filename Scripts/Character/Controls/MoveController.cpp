/*
 * Asks mouse-and-key or touch input for a direction each frame, turns it by the player's own
 * rotation and hands it to him. On a phone one finger at a time owns the stick: touchId names it
 * from landing until it is lifted, and the stick's place from before is kept in _rest meanwhile.
 */
#include "MoveController.h"

#include "AnalyticsManager.h"
#include "Engine/Input/Input.h"
#include "Engine/Interface/InterfaceRoot.h"
#include "Engine/Interface/TextInput.h"
#include "Engine/Interface/Touches.h"
#include "Engine/Program/Window.h"
#include "Events.h"
#include "MenuController.h"
#include "PlayerManager_2.h"
#include "PlayerSettings.h"

Vector3 DesktopMoveController::InputMovement() {
    return NormalizeVector({Input::Axis("Horizontal"), 0, Input::Axis("Vertical")});
}

MobileMoveController::MobileMoveController(
    float radius, const Ref<SceneObject>& joystickControl, const Ref<SceneObject>& joystick)
    : radius(radius), joystickControl(joystickControl), joystick(joystick) {
    OnControlUpdate();
}
// A hidden stick is shown just while a finger holds it, so touchId has to be set before this is
// called.
void MobileMoveController::OnControlUpdate() { joystick->SetActive(!PlayerSettings::HideJoystick || touchId >= 0); }

// Buttons on that side are for something else.
static bool IsForWalking(const Touch& touch) {
    return touch.position.x < float(Window::Width()) / 2 && !Touches::OnPanelsAt(touch.position);
}

Vector3 MobileMoveController::PlaceOf(Vector2 pixels) const { return InterfaceRoot::Above(*joystick).ToWorld(pixels); }

void MobileMoveController::TouchBegan(const Touch& touch) {
    touchId = touch.finger;
    _landed = touch.position;
    // Remembered before InputMovement may move the stick under the thumb; TouchEnded puts it back
    // here.
    _rest = joystick->LocalPosition();
    OnControlUpdate();
}
void MobileMoveController::TouchEnded() {
    touchId = -1;
    joystickControl->SetLocalPosition({});
    joystick->SetLocalPosition(_rest);
    OnControlUpdate();
}

Vector3 MobileMoveController::InputMovement() {
    // A lifted finger is let go first, so that a new one can take the stick in the same frame.
    if (touchId >= 0 && !Thumbs::Find(touchId)) TouchEnded();
    // One that lands on a menu walks when that has gone.
    if (MenuController::LetsWalk())
        for (const Touch& touch : _thumbs.TakeNew())
            if (touchId < 0 && IsForWalking(touch)) TouchBegan(touch);
    const Touch* const tracked = Thumbs::Find(touchId);
    if (!tracked) return {};
    // Each time that it comes to be seen it lies in its corner again, also under a thumb that has stayed.
    if (PlayerSettings::TypeControl == 1 || PlayerSettings::HideJoystick) joystick->SetPosition(PlaceOf(_landed));
    Vector3 away = joystick->ToLocal(PlaceOf(tracked->position));
    // With a radius of 50 a thumb at (60, 80) is drawn back to (30, 40), which is (0.6, 0, 0.8)
    // after the division below.
    if (away.Length() > radius) away = away.Normalized() * radius;
    joystickControl->SetLocalPosition(away);
    return NormalizeVector(Vector3{away.x, 0, away.y} / radius);
}

void CrossPlatformMoveController::OnCreated() {
    if (Input::IsPhoneLike() && joystick)
        moveComponent = std::make_unique<MobileMoveController>(radius, joystickControl, joystick);
    else moveComponent = std::make_unique<DesktopMoveController>();
    Events::onChangeControl.Add({this, [this] { moveComponent->OnControlUpdate(); }});
}
void CrossPlatformMoveController::OnFrame() {
    const Ref<PlayerManager_2> me = PlayerManager_2::Mine();
    if (!me) return;
    // Asked even when the answer won't be used, so that a finger lifted under a menu still frees
    // the stick.
    const Vector3 asked = moveComponent->InputMovement();
    const Vector3 way = MenuController::LetsWalk() && !TextInput::IsTyping() ? asked : Vector3();
    me->SetMoveDirection(me->Object()->Rotation() * way);
    // The exchange runs only when there is movement, so the event is sent at the first step and
    // not again by this component.
    if (way != Vector3() && !std::exchange(_hasMoved, true)) AnalyticsManager::EventFirstMatches("BattleUserActive");
}
