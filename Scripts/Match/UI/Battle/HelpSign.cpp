#include "HelpSign.h"

#include <cmath>

#include "Engine/Drawing/Camera.h"
#include "Engine/Input/Input.h"
#include "InterfaceController.h"

Vector2 HelpSign::PlaceOf(const Vector3& fromEye, Vector2 slopes) {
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

void HelpSign::Follow() {
    constexpr float below = 26;  // units: under him
    const Ref<Camera> eye = Camera::Main();
    if (!target || !eye) return;
    const float up = std::tan(eye->FieldOfView() / 2 / Degrees);
    const Vector3 fromEye = eye->Object()->DirectionToLocal(target->Position() - eye->Object()->Position());
    const Vector2 share = PlaceOf(fromEye, {up * float(eye->PixelWidth()) / float(eye->PixelHeight()), up});
    const bool isSeen = std::abs(share.x) < 1 && std::abs(share.y) < 1;
    const InterfaceRoot& root = InterfaceRoot::Above(*Object());
    const Vector2 half = root.Size() * 0.5f, wanted{share.x * half.x, share.y * half.y - below};
    const Vector2 shown = isSeen ? wanted : AtEdge(wanted, half);
    Object()->SetLocalPosition({std::round(shown.x), std::round(shown.y), 0});
    _arrow->SetLocalEulerAngles({0, 0, std::atan2(shown.x - wanted.x, wanted.y - shown.y) * Degrees});
    ShowIn(ScreenBox::Around(shown / root.UnitsPerPixel(), (isSeen ? 16 : 60) / root.UnitsPerPixel()), isSeen);
}

void HelpSign::ShowIn(const ScreenBox& room, bool isSeen) {
    const float ring = 56 / InterfaceRoot::Above(*Object()).UnitsPerPixel();  // of the crosshair
    _room.reset();
    if (!CoversOther(room) && !(isSeen && CoversAim(room, ring))) _room = room;
    _seen->SetActive(_room && isSeen);
    _unseen->SetActive(_room && !isSeen);
}

bool HelpSign::CoversOther(const ScreenBox& room) const {
    const auto covers = [&](const Ref<Widget>& part) { return room.Meets(ScreenBox::Of(*part)); };
    if (_counters->Object()->IsActive() && covers(_counters)) return true;
    if (InterfaceController::instance && std::ranges::any_of(InterfaceController::instance->Parts(), covers)) return true;
    for (const Ref<HelpSign>& other : Object()->Parent()->GetAllBelow<HelpSign>(Switched::LeftOut)) {
        if (other == this) break;  // those before it have found their room
        if (other->_room && room.Meets(*other->_room)) return true;
    }
    return false;
}
bool HelpSign::CoversAim(const ScreenBox& room, float ring) {
    if (room.Meets(ScreenBox::Around({}, ring))) return true;
    return std::ranges::any_of(TargetableObject::All(), [&](const Ref<TargetableObject>& enemy) {
        const std::optional<ScreenBox> box = enemy->IsEnemy() ? ScreenBox::Of(*enemy, *Camera::Main()) : std::nullopt;
        return box && room.Meets(*box);
    });
}
