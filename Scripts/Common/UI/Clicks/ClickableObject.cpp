/*
 * Turns touches on a thing in the scene into press, release and click. OnFrame asks IsHit once for
 * a beginning and once for an ending touch, so both can happen in one frame. A click needs the
 * release to hit the object too, soon enough after the last press on it.
 */
#include "ClickableObject.h"

#include <algorithm>

#include "Engine/Drawing/Camera.h"
#include "Engine/Input/Input.h"
#include "Engine/Interface/Touches.h"
#include "Engine/Physics/Physics.h"
#include "MenuController.h"
#include "PopupWindowsController.h"

// Actions that code has added don't count: what the data gives nothing to do stays silent.
static void Run(const ActionList& actions) {
    if (actions.HasDataActions()) actions();
}

void ClickableObject::OnFrame() {
    // A release under an open window is not noticed either.
    if (onlyIfAllWindowsClosed && (MenuController::IsAnyOpened() || PopupWindowsController::AnyPopupOpened())) return;
    if (IsHit(TouchPhase::Began)) {
        Log::Information("Button down");
        _pressed = Time::Now();
        Run(onPressDown);
    }
    if (IsHit(TouchPhase::Ended)) {
        Log::Information("Button up");
        Run(onPressUp);
        if (Time::Now() - _pressed <= onClickPeriod) OnButtonClick();
    }
}

void ClickableObject::OnButtonClick() {
    Log::Information("Clicked");
    Run(onClick);
}

bool ClickableObject::IsHit(TouchPhase phase) const {
    const std::vector<Touch>& touches = Input::Pointers();
    // Only the first touch in this phase is tried; if it misses, a second finger is not looked at.
    const auto touch = std::ranges::find(touches, phase, &Touch::phase);
    const Ref<Camera> camera = Camera::Main();
    if (touch == touches.end() || !camera || Touches::OnPanelsAt(touch->position)) return false;
    const Ray ray = camera->ScreenRay(touch->position);
    const LayerMask usual = LayerMask::Only(Layers::Find("Default"));
    const std::optional<Hit> hit = Physics::Ray(ray.origin, ray.direction, 1000, usual);
    // Another object of the usual layer that the ray meets instead takes the touch.
    return hit && hit->object == Object();
}
