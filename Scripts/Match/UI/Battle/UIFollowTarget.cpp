/*
 * Each frame the drift grows first; then the place is projected to the viewport, tested for
 * visibility and turned into a local position. A subclass hears the outcome through OnUpdate, also
 * while the widget is hidden, but not when there is no place or no camera.
 */
#include "UIFollowTarget.h"

#include "ObjectTrees.h"

void UIFollowTarget::OnFirstRun() {
    if (destroyAfter > 0) Object()->DestroyAfter(destroyAfter);
    // Follow switches the children just when visibility changes, so their first state has to be
    // set here.
    ObjectTrees::ActivateChildrens(Object(), mIsVisible);
    Follow();
}

bool UIFollowTarget::Sees(const Vector3& place) const {
    const auto isInside = [](float share) { return share > 0 && share < 1; };
    const bool isAhead = place.z > 0 || Camera::Main()->orthographicSize > 0;
    return isAhead && (!disableIfInvisible || (isInside(place.x) && isInside(place.y)));
}

void UIFollowTarget::OnAfterUpdates() {
    liveTimer += Time::Delta();
    const Vector2 speed{std::max(rightSpeed, 0.f), std::max(upSpeed, 0.f)};
    if (liveTimer >= waitBeforeGo) _drift = _drift + speed * Time::Delta();
    Follow();
}

void UIFollowTarget::Follow() {
    // A vector of exactly zero counts as unset.
    const bool hasPlace = !(targetVector == Vector3());
    if ((!target && !hasPlace) || !Camera::Main()) return;
    const Vector3 place = hasPlace ? targetVector : target->Position() + Vector3::Up * offsetY;
    const Vector3 seen = Camera::Main()->ToViewport(place);
    const bool visible = Sees(seen);
    if (std::exchange(mIsVisible, visible) != visible) ObjectTrees::ActivateChildrens(Object(), visible);
    if (visible) {
        const Vector2 screen = InterfaceRoot::Above(*Object()).Size();
        // The viewport's middle is 0.5: on a screen 1000 units wide, 0.75 gives 250.
        const float x = std::trunc((seen.x - 0.5f) * screen.x), y = std::trunc((seen.y - 0.5f) * screen.y);
        Object()->SetLocalPosition({x + _drift.x, y + _drift.y, 0});
    }
    OnUpdate(visible);
}
