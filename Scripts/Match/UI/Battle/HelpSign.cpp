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
    constexpr float below = 48;                             // him
    constexpr float sides = 72, top = 150;                  // units that belong to the rest of the screen
    const float bottom = Input::IsPhoneLike() ? 330 : 170;  // or to hands
    const Ref<Camera> eye = Camera::Main();
    if (!target || !eye) return;
    const float up = std::tan(eye->FieldOfView() / 2 / Degrees);
    const Vector3 fromEye = eye->Object()->DirectionToLocal(target->Position() - eye->Object()->Position());
    const Vector2 share = PlaceOf(fromEye, {up * float(eye->PixelWidth()) / float(eye->PixelHeight()), up});
    const Vector2 half = InterfaceRoot::Above(*Object()).Size() * 0.5f, wanted{share.x * half.x, share.y * half.y - below};
    const Vector2 shown{Clamp(wanted.x, sides - half.x, half.x - sides), Clamp(wanted.y, bottom - half.y, half.y - top)};
    const Vector2 rest = wanted - shown;
    Object()->SetLocalPosition({std::round(shown.x), std::round(shown.y), 0});
    for (const Ref<SceneObject>& part : {_arrow, _call}) part->SetActive(!(rest == Vector2()));
    _arrow->SetLocalEulerAngles({0, 0, std::atan2(-rest.x, rest.y) * Degrees});
}
