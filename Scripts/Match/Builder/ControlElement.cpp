#include "ControlElement.h"

#include "BuildElementsController.h"
#include "Engine/Interface/Interface.h"

void ControlElement::RotateLeft() { BuildElementsController::instance->Turn(-1); }
void ControlElement::RotateRight() { BuildElementsController::instance->Turn(1); }
void ControlElement::DestroyElement() { BuildElementsController::instance->TakeOff(); }

// Over the element, where nothing is hidden that one might want to drag it to.
void ControlElement::OnAfterUpdates() {
    constexpr float above = 64, edge = 24, palette = 0.3f;  // units; share of the width, at the right
    const Ref<BuildElement> element = BuildElementsController::instance->Current();
    const Ref<Camera> camera = Camera::Main();
    if (!element || !camera) return;
    const PlacedElement& placed = element->Placed();
    const Vector3 seen = camera->ToViewport(element->Object()->Position() + Vector3::Up * placed.size.highest.y);
    const Vector2 screen = InterfaceRoot::Above(*Object()).Size(), half = Object()->Get<Widget>()->LocalSize() / 2;
    const float left = -screen.x / 2 + edge + half.x, right = screen.x * (0.5f - palette) - edge - half.x, low = -screen.y / 2 + edge + half.y;
    const Vector3 place{Clamp((seen.x - 0.5f) * screen.x, left, right), Clamp((seen.y - 0.5f) * screen.y + above, low, -low), 0};
    Object()->SetLocalPosition({std::trunc(place.x), std::trunc(place.y), 0});
}
