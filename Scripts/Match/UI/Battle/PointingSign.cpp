#include "PointingSign.h"

#include <cmath>

#include "Engine/Drawing/Camera.h"
#include "Engine/Input/Input.h"
#include "InterfaceController.h"

Vector2 PointingSign::PlaceOf(const Vector3& fromEye, Vector2 slopes) {
    constexpr float beside = 0.35f, far = 9;  // 70 degrees: no view shows more
    const float ahead = std::max(fromEye.z, std::max(std::hypot(fromEye.x, fromEye.z) * beside, 0.01f));
    const float across = fromEye.z < ahead ? std::copysign(far, fromEye.x) : fromEye.x / ahead / slopes.x;
    return {across, fromEye.y / ahead / slopes.y};
}

// Beside the minimap or below it, and above the hands on a phone.
static Vector2 AtEdge(Vector2 wanted, Vector2 half) {
    const bool isPhone = Input::IsPhoneLike();
    const float sides = isPhone ? 320 : 72, bottom = isPhone ? 440 : 190, top = !isPhone && wanted.x < 0 ? 300 : 150;
    return {Clamp(wanted.x, sides - half.x, half.x - sides), Clamp(wanted.y, bottom - half.y, half.y - top)};
}

void PointingSign::Follow() {
    const Ref<Camera> eye = Camera::Main();
    if (!target || !eye) return;
    const float up = std::tan(eye->FieldOfView() / 2 / Degrees);
    const Vector3 fromEye = eye->Object()->DirectionToLocal(target->Position() - eye->Object()->Position());
    const Vector2 share = PlaceOf(fromEye, {up * float(eye->PixelWidth()) / float(eye->PixelHeight()), up});
    const InterfaceRoot& root = InterfaceRoot::Above(*Object());
    const auto roomAt = [&](Vector2 place, float size) { return ScreenBox::Around(place / root.UnitsPerPixel(), size / root.UnitsPerPixel()); };
    const Vector2 half = root.Size() * 0.5f, wanted = Beside({share.x * half.x, share.y * half.y});
    const bool isSeen = std::abs(share.x) < 1 && std::abs(share.y) < 1 && MayStandIn(roomAt(wanted, 16));
    const Vector2 shown = isSeen ? wanted : AtEdge(wanted, half);
    Object()->SetLocalPosition({std::round(shown.x), std::round(shown.y), 0});
    _arrow->SetLocalEulerAngles({0, 0, std::atan2(shown.x - wanted.x, wanted.y - shown.y) * Degrees});
    ShowIn(roomAt(shown, isSeen ? 16 : 60), isSeen);
}

bool PointingSign::CoversPart(const ScreenBox& room) const {
    const auto covers = [&](const Ref<Widget>& part) { return room.Meets(ScreenBox::Of(*part)); };
    if (_counters->Object()->IsActive() && covers(_counters)) return true;
    return InterfaceController::instance && std::ranges::any_of(InterfaceController::instance->Parts(), covers);
}
