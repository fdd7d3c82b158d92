#include "ControlElement.h"

#include "BuildElementsController.h"
#include "BuilderInterfaceController.h"
#include "Engine/Interface/Interface.h"

void ControlElement::RotateLeft() { BuildElementsController::instance->Turn(-1); }
void ControlElement::RotateRight() { BuildElementsController::instance->Turn(1); }
void ControlElement::DestroyElement() { BuildElementsController::instance->TakeOff(); }

// Over the element while that is seen, or below it where other
// things lie on the screen; beside those where nothing else is left.
void ControlElement::OnAfterUpdates() {
    constexpr float away = 56, edge = 24, others = 104;  // units
    constexpr Vector2 corner{400, 300};                  // at the upper left, with what is said of the map
    const Ref<BuildElementsController>& elements = BuildElementsController::instance;
    const Ref<BuildElement> element = elements ? elements->Current() : nullptr;
    const Ref<Camera> camera = Camera::Main();
    if (!element || !camera) return;
    const Vector2 screen = InterfaceRoot::Above(*Object()).Size(), half = Object()->Get<Widget>()->LocalSize() / 2;
    const float left = -screen.x / 2 + edge + half.x;
    const float right = screen.x * (BuilderInterfaceController::PaletteBegins - 0.5f) - edge - half.x;
    const float low = -screen.y / 2 + others + half.y;
    const Vector3 middle = ElementPlace::MiddleOfTurn(element->Placed());  // so a second press meets the same button
    const auto wanted = [&](float height, float way) {
        const Vector3 seen = camera->ToViewport(middle + Vector3::Up * height);
        return Vector2{(seen.x - 0.5f) * screen.x, (seen.y - 0.5f) * screen.y + way};
    };
    const auto placeAt = [&](float height, float way) {
        const Vector2 place = wanted(height, way);
        return Vector2{Clamp(place.x, left, right), Clamp(place.y, low, -low)};
    };
    const auto isInCorner = [&](Vector2 place) {
        return place.x - half.x < corner.x - screen.x / 2 && place.y + half.y > screen.y / 2 - corner.y;
    };
    const Vector3 seen = camera->ToViewport(element->Object()->ToWorld(element->Placed().size.Middle()));
    const bool isSeen = seen.z > 0 && Clamp01(seen.x) == seen.x && Clamp01(seen.y) == seen.y;
    // At the edge they would seem to belong to what is there.
    if (!isSeen) return Object()->SetLocalPosition({2 * screen.x, 0, 0});
    const float highest = element->Placed().size.highest.y;
    Vector2 place = placeAt(highest, away);
    const bool isTooHigh = wanted(highest, away).y > -low;  // moved down from there it would lie on the element
    if (isInCorner(place) || isTooHigh) place = placeAt(0, -away);
    if (isInCorner(place)) place.x = corner.x - screen.x / 2 + half.x;
    Object()->SetLocalPosition({std::trunc(place.x), std::trunc(place.y), 0});
}
