/*
 * Each frame lays two rings on the minimap for the storm's present and next circle, and a line
 * from the followed object to the rim of the next ring. Positions pass through the map's PointOf
 * and sizes through its mapScale, so rings and line share the same units.
 */
#include "MinimapStorm.h"

#include "MinimapController.h"
#include "PlayerEyes.h"
#include "StormController.h"

void MinimapStorm::Hide() const {
    for (const Ref<SceneObject>& part : {_now->Object(), _next->Object(), directionMove->Object()})
        part->SetActive(false);
}

void MinimapStorm::Show(const Ref<Ring>& ring, const ZoneCycles& circle) {
    const MinimapController& map = *MinimapController::instance;
    ring->Object()->SetLocalPosition(map.PointOf({circle.plannedPosX, 0, circle.plannedPosZ}));
    ring->SetWidth(Length::Fixed(2 * map.mapScale * circle.radius));
    ring->SetHeight(Length::Fixed(2 * map.mapScale * circle.radius));
    ring->Object()->SetActive(true);
}

// In the end there is no next one, and nowhere to go.
void MinimapStorm::OnAfterUpdates() {
    const Ref<StormController>& storm = StormController::instance;
    if (!storm || !storm->Rages()) return Hide();
    Show(_now, storm->Circle());
    Show(_next, storm->Next());
    // This has to follow Show, which switches the ring on whatever its radius is.
    _next->Object()->SetActive(storm->Next().radius > 0);

    const Ref<SceneObject>& followed = PlayerEyes::followed;
    const Vector3 from = followed ? MinimapController::instance->PointOf(followed->Position()) : Vector3();
    const Vector3 way = _next->Object()->LocalPosition() - from;
    // Measured to the rim, not the middle: 50 units from the center of a ring 60 wide leave 50 -
    // 30 = 20. Inside the ring it is negative, which hides the line.
    const float length = way.Length() - _next->LocalSize().x / 2;
    const bool isOnTheWay = followed && _next->Object()->IsActive() && length > 1;
    directionMove->Object()->SetActive(isOnTheWay);
    if (!isOnTheWay) return;
    directionMove->SetWidth(Length::Fixed(length));
    directionMove->Object()->SetLocalPosition(from + way.Normalized() * (length / 2));
    directionMove->Object()->SetLocalEulerAngles({0, 0, std::atan2(way.y, way.x) * Degrees});
}
