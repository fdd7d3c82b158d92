#include "UIFollowTarget.h"

#include "ObjectTrees.h"

void UIFollowTarget::OnFirstRun() {
    if (destroyAfter > 0) Object()->DestroyAfter(destroyAfter);
    ObjectTrees::ActivateChildrens(Object(), mIsVisible);
    Follow();
}

bool UIFollowTarget::Sees(const Vector3& place) const {
    const auto isInside = [](float share) { return share > 0 && share < 1; };
    return (place.z > 0 || Camera::Main()->orthographicSize > 0) &&
        (!disableIfInvisible || (isInside(place.x) && isInside(place.y)));
}

void UIFollowTarget::OnAfterUpdates() {
    liveTimer += Time::Delta();
    if (liveTimer >= waitBeforeGo)
        _drift = _drift + Vector2{std::max(rightSpeed, 0.f), std::max(upSpeed, 0.f)} * Time::Delta();
    Follow();
}

void UIFollowTarget::Follow() {
    const bool hasPlace = !(targetVector == Vector3());
    if ((!target && !hasPlace) || !Camera::Main()) return;
    const Vector3 seen =
        Camera::Main()->ToViewport(hasPlace ? targetVector : target->Position() + Vector3::Up * offsetY);
    const bool visible = Sees(seen);
    if (std::exchange(mIsVisible, visible) != visible) ObjectTrees::ActivateChildrens(Object(), visible);
    if (visible) {
        const Vector2 screen = InterfaceRoot::Above(*Object()).Size();
        Object()->SetLocalPosition(
            {std::trunc((seen.x - 0.5f) * screen.x) + _drift.x, std::trunc((seen.y - 0.5f) * screen.y) + _drift.y, 0});
    }
    OnUpdate(visible);
}
