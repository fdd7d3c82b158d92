#include "HelpSign.h"

#include <cmath>

#include "Engine/Drawing/Camera.h"
#include "Engine/Input/Input.h"

Vector2 HelpSign::PlaceOf(const Vector3& fromEye, Vector2 slopes) {
    constexpr float beside = 0.35f, far = 9;  // 70 degrees: no view shows more
    const float ahead = std::max(fromEye.z, std::max(std::hypot(fromEye.x, fromEye.z) * beside, 0.01f));
    const float across = fromEye.z < ahead ? std::copysign(far, fromEye.x) : fromEye.x / ahead / slopes.x;
    return {across, fromEye.y / ahead / slopes.y};
}

void HelpSign::Follow() {
    constexpr float below = 48, sides = 72, top = 150;  // units: under him; what belongs to the rest of the screen
    const Ref<Camera> eye = Camera::Main();
    if (!target || !eye) return;
    const float up = std::tan(eye->FieldOfView() / 2 / Degrees);
    const Vector3 fromEye = eye->Object()->DirectionToLocal(target->Position() - eye->Object()->Position());
    const Vector2 share = PlaceOf(fromEye, {up * float(eye->PixelWidth()) / float(eye->PixelHeight()), up});
    const bool isSeen = std::abs(share.x) < 1 && std::abs(share.y) < 1;
    const float bottom = isSeen ? 0 : Input::IsPhoneLike() ? 420 : 170;  // at the edges of a phone are hands
    const Vector2 half = InterfaceRoot::Above(*Object()).Size() * 0.5f, wanted{share.x * half.x, share.y * half.y - below};
    const Vector2 shown{Clamp(wanted.x, sides - half.x, half.x - sides), Clamp(wanted.y, bottom - half.y, half.y - top)};
    Object()->SetLocalPosition({std::round(shown.x), std::round(shown.y), 0});
    for (const Ref<SceneObject>& part : {_arrow, _call}) part->SetActive(!isSeen);
    _arrow->SetLocalEulerAngles({0, 0, std::atan2(shown.x - wanted.x, wanted.y - shown.y) * Degrees});
}
