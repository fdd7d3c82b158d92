/*
 * Decides whether a call for help may be drawn in the room it is offered. If that room is taken,
 * neither of its two pictures is shown, and the sign holds no room against others.
 */
#include "HelpSign.h"

#include "Engine/Drawing/Camera.h"

Vector2 HelpSign::Beside(Vector2 place) const {
    constexpr float below = 26;  // units: under him
    return {place.x, place.y - below};
}

void HelpSign::ShowIn(const ScreenBox& room, bool isSeen) {
    const float ring = 56 / InterfaceRoot::Above(*Object()).UnitsPerPixel();  // of the crosshair
    // Given up before the test, so a sign that ends up hidden doesn't keep later ones away.
    _room.reset();
    // The aim matters only for a sign beside a visible person; one that points from the edge isn't
    // tested against it.
    if (!CoversOther(room) && !(isSeen && CoversAim(room, ring))) _room = room;
    _seen->SetActive(_room && isSeen);
    _unseen->SetActive(_room && !isSeen);
}

bool HelpSign::CoversOther(const ScreenBox& room) const {
    if (CoversPart(room)) return true;
    for (const Ref<HelpSign>& other : Object()->Parent()->GetAllBelow<HelpSign>(Switched::LeftOut)) {
        // Only earlier signs count, so of two that meet the later one gives way, not both.
        if (other == this) break;  // those before it have found their room
        if (other->_room && room.Meets(*other->_room)) return true;
    }
    return false;
}
bool HelpSign::CoversAim(const ScreenBox& room, float ring) {
    // The crosshair is the middle, where the coordinates are zero.
    if (room.Meets(ScreenBox::Around({}, ring))) return true;
    return std::ranges::any_of(TargetableObject::All(), [&](const Ref<TargetableObject>& enemy) {
        const std::optional<ScreenBox> box = enemy->IsEnemy() ? ScreenBox::Of(*enemy, *Camera::Main()) : std::nullopt;
        return box && room.Meets(*box);
    });
}
