/*
 * Turns mouse or finger movement into pitch and yaw for one frame. For fingers, those that are
 * gone are dropped first, then the rest are added up, and new ones are taken in last, so a finger
 * turns the view from the frame after it was taken.
 */
#include "CameraRotate.h"

#include <algorithm>

#include "Engine/Input/Cursor.h"
#include "Engine/Input/Input.h"
#include "Engine/Interface/Touches.h"
#include "Engine/Program/Window.h"

Vector3 DesktopCameraRotate::DoRotate() {
    return Cursor::IsLocked() ? Vector3{-Input::Axis("Mouse Y"), Input::Axis("Mouse X"), 0} : Vector3();
}

bool MobileCameraRotate::IsPress(Vector2 from, Vector2 to) {
    constexpr float slips = 0.04f;  // of the height: 3 mm on a phone
    return (to - from).Length() < slips * float(Window::Height());
}
void MobileCameraRotate::Begin(const Touch& touch) {
    if (touch.position.x <= float(Window::Width()) / 2) return;
    const Ref<SceneObject> touched = Touches::OnPanelsAt(touch.position);
    _followed.push_back({touch.finger, touch.position, touched && !touched->Get<PressedWhileAiming>()});
}
Vector3 MobileCameraRotate::DoRotate() {
    Vector2 way;
    std::erase_if(_followed, [](const Followed& one) { return !Thumbs::Find(one.finger); });
    for (Followed& one : _followed) {
        const Touch& touch = *Thumbs::Find(one.finger);
        // Once it has slipped too far it stays a finger that aims, even if it comes back. On 1080
        // pixels that is from 43.2 on; the way until then isn't made up for, so the view doesn't
        // jump.
        one.isPress = one.isPress && IsPress(one.from, touch.position);
        if (!one.isPress) way += touch.movement;
    }
    for (const Touch& touch : _thumbs.TakeNew()) Begin(touch);
    return Vector3{-way.y, way.x, 0} / float(Window::Height());
}
