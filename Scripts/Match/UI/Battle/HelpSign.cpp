#include "HelpSign.h"

#include <cmath>

#include "Engine/Drawing/Camera.h"

HelpSign::Place HelpSign::PlaceOf(const Vector3& fromEye, Vector2 slopes) {
    const float flat = std::hypot(fromEye.x, fromEye.z);
    const bool isBeside = fromEye.z < flat / 2;  // more than 60 degrees, which no view shows
    const float ahead = std::max({fromEye.z, flat / 2, 0.01f});
    const Vector2 share{isBeside ? (fromEye.x < 0 ? -9.f : 9.f) : fromEye.x / ahead / slopes.x, fromEye.y / ahead / slopes.y};
    return {share, std::abs(share.x) < 1 && std::abs(share.y) < 1};
}

void HelpSign::Follow() {
    constexpr float sides = 72, above = 120, below = 170;  // units that belong to the rest of the screen
    const Ref<Camera> eye = Camera::Main();
    if (!target || !eye) return;
    const float up = std::tan(eye->FieldOfView() / 2 / Degrees);
    const Vector3 fromEye = eye->Object()->DirectionToLocal(target->Position() + Vector3::Up * _above - eye->Object()->Position());
    const Place place = PlaceOf(fromEye, {up * float(eye->PixelWidth()) / float(eye->PixelHeight()), up});
    const Vector2 half = InterfaceRoot::Above(*Object()).Size() * 0.5f, wanted{place.share.x * half.x, place.share.y * half.y};
    const Vector2 shown{Clamp(wanted.x, sides - half.x, half.x - sides), Clamp(wanted.y, below - half.y, half.y - above)};
    Object()->SetLocalPosition({std::round(shown.x), std::round(shown.y), 0});
    const Vector2 rest = wanted - shown;
    _arrow->SetActive(rest.x != 0 || rest.y != 0);
    _arrow->SetLocalEulerAngles({0, 0, std::atan2(-rest.x, rest.y) * Degrees});
}
