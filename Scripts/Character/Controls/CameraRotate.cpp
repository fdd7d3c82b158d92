#include "CameraRotate.h"

#include "Engine/Input/Cursor.h"
#include "Engine/Input/Input.h"
#include "Engine/Program/Window.h"

Vector3 DesktopCameraRotate::DoRotate() { return Cursor::IsLocked() ? Vector3{-Input::Axis("Mouse Y"), Input::Axis("Mouse X"), 0} : Vector3(); }

Vector3 MobileCameraRotate::DoRotate() {
    for (const Touch& touch : Input::Touches()) {
        const bool isOver = touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Canceled;
        if (touchId < 0 && touch.phase == TouchPhase::Began && touch.position.x > float(Window::Width()) / 2) {
            touchId = touch.finger;
            return {};
        }
        if (touch.finger != touchId) continue;
        if (isOver) touchId = -1;
        else return {-touch.movement.y / float(Window::Height()), touch.movement.x / float(Window::Width()), 0};
    }
    return {};
}
