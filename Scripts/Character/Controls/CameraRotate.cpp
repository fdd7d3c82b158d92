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
    const Ref<SceneObject> touched = Touches::OnPanelsAt(touch.position);
    touchId = touch.finger;
    _isPress = touched && !touched->Get<PressedWhileAiming>();
    _from = touch.position;
}
Vector3 MobileCameraRotate::DoRotate() {
    const auto& touches = Input::Touches();
    const auto tracked = std::ranges::find(touches, touchId, &Touch::finger);
    if (tracked == touches.end() || tracked->phase == TouchPhase::Ended || tracked->phase == TouchPhase::Canceled) {
        const auto comes = [](const Touch& touch) {
            return touch.phase == TouchPhase::Began && touch.position.x > float(Window::Width()) / 2;
        };
        const auto begun = std::ranges::find_if(touches, comes);
        touchId = -1;
        if (begun != touches.end()) Begin(*begun);
        return {};
    }
    _isPress = _isPress && IsPress(_from, tracked->position);
    return _isPress ? Vector3() : Vector3{-tracked->movement.y, tracked->movement.x, 0} / float(Window::Height());
}
