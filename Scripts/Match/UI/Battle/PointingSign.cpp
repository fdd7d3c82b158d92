/*
 * Turns the target's place in the world into a place on the screen and puts the sign there, or at
 * the edge when it is out of view or may not stand there. Follow does it all, asking the derived
 * class where to stand, whether it may, and what to show.
 */
#include "PointingSign.h"

#include <cmath>

#include "Engine/Drawing/Camera.h"
#include "Engine/Input/Input.h"
#include "InterfaceController.h"

Vector2 PointingSign::PlaceOf(const Vector3& fromEye, Vector2 slopes) {
    constexpr float beside = 0.35f, far = 9;  // 70 degrees: no view shows more
    // The depth is never less than 0.35 of the level distance, nor than 0.01, so a target level
    // with the eye or behind it can't cause a division by zero or a mirrored place.
    const float ahead = std::max(fromEye.z, std::max(std::hypot(fromEye.x, fromEye.z) * beside, 0.01f));
    // At x = 10, z = 2 the depth becomes about 3.57, more than 2, so the result is 9: far out on
    // the right.
    const float across = fromEye.z < ahead ? std::copysign(far, fromEye.x) : fromEye.x / ahead / slopes.x;
    return {across, fromEye.y / ahead / slopes.y};
}

// Beside the minimap or below it, and above the hands on a phone.
Vector2 PointingSign::AtEdge(Vector2 wanted, Vector2 half) const {
    const bool isPhone = Input::IsPhoneLike();
    const float sides = isPhone ? 320 : 72, bottom = isPhone ? 440 : 190, top = !isPhone && wanted.x < 0 ? 300 : 150;
    return {Clamp(wanted.x, sides - half.x, half.x - sides), Clamp(wanted.y, bottom - half.y, half.y - top)};
}

ScreenBox PointingSign::RoomAt(Vector2 place, float size) const {
    // Places are in units of the interface, boxes in pixels.
    const float unit = InterfaceRoot::Above(*Object()).UnitsPerPixel();
    return ScreenBox::Around(place / unit, size / unit);
}

void PointingSign::Follow() {
    const Ref<Camera> eye = Camera::Main();
    if (!target || !eye) return;
    const float up = std::tan(eye->FieldOfView() / 2 / Degrees);
    const Vector3 fromEye = eye->Object()->DirectionToLocal(target->Position() - eye->Object()->Position());
    const Vector2 share = PlaceOf(fromEye, {up * float(eye->PixelWidth()) / float(eye->PixelHeight()), up});
    const Vector2 half = InterfaceRoot::Above(*Object()).Size() * 0.5f;
    const Vector2 wanted = Beside({share.x * half.x, share.y * half.y});
    const bool isSeen = std::abs(share.x) < 1 && std::abs(share.y) < 1 && MayStandIn(RoomAt(wanted, SeenSize));
    const Vector2 shown = isSeen ? wanted : AtEdge(wanted, half);
    Object()->SetLocalPosition({std::round(shown.x), std::round(shown.y), 0});
    // Zero when the wanted place is straight above the sign, -90 degrees when it is to the right.
    _arrow->SetLocalEulerAngles({0, 0, std::atan2(shown.x - wanted.x, wanted.y - shown.y) * Degrees});
    ShowIn(RoomAt(shown, isSeen ? SeenSize : UnseenSize), isSeen);
}

bool PointingSign::CoversPart(const ScreenBox& room) const {
    const auto covers = [&](const Ref<Widget>& part) { return room.Meets(ScreenBox::Of(*part)); };
    if (_counters->Object()->IsActive() && covers(_counters)) return true;
    return InterfaceController::instance && std::ranges::any_of(InterfaceController::instance->Parts(), covers);
}
