#include "SkinEditorScale.h"

#include <algorithm>
#include <cmath>

#include "Engine/Drawing/TexturePainter.h"
#include "Engine/Input/Input.h"
#include "Engine/Interface/InterfaceRoot.h"
#include "Engine/Interface/Touches.h"
#include "Engine/Program/Screen.h"

void SkinEditorScale::OnFirstRun() {
    bar->onChange.Add({this, [this] { SetZoom(bar->Value()); }});
}

void SkinEditorScale::LookAt(float height) {
    constexpr float near = 0.5f;
    SetZoom(std::max(_zoom, near));
    _middle = {0, height};
}
void SkinEditorScale::SetZoom(float share) {
    constexpr float side = 0.35f, above = 0.75f;  // how far it may look away from the middle, once it is near
    _zoom = Clamp01(share);
    const float free = std::min(1.f, _zoom * 3);
    _middle = {Clamp(_middle.x, -side * free, side * free), Clamp(_middle.y, -above * free, above * free)};
    if (bar->Value() != _zoom) bar->SetValue(_zoom);
}

// --- Wheel and fingers

void SkinEditorScale::OnFrame() {
    constexpr float notch = 0.09f;
    UseFingers();
    const float notches = Input::IsPhoneLike() ? 0 : Input::Wheel();
    if (notches != 0 && !Touches::OnPanelsAt(Input::MousePosition()))
        ZoomTo(_zoom + notches * notch, Input::MousePosition());
}
static std::vector<Touch> FingersThere() {
    std::vector<Touch> fingers = Input::Touches();
    std::erase_if(fingers,
        [](const Touch& finger) { return finger.phase == TouchPhase::Ended || finger.phase == TouchPhase::Canceled; });
    return fingers;
}
// Two fingers that come together zoom, and paint nothing until both are gone. Whoever paints already goes on, whatever
// else touches the screen, such as his palm.
void SkinEditorScale::UseFingers() {
    constexpr double together = 0.25;  // seconds
    const std::vector<Touch> fingers = FingersThere();
    const auto isNew = [](const Touch& finger) { return finger.phase == TouchPhase::Began; };
    if (std::ranges::all_of(fingers, isNew)) {
        _isZooming = false;
        _firstCame = Time::Real();
    }
    const bool areTwo =
        fingers.size() == 2 && !Touches::OnPanelsAt(fingers[0].position) && !Touches::OnPanelsAt(fingers[1].position);
    const bool paintsAlready = TexturePainter::IsPainting() && Time::Real() > _firstCame + together;
    if (areTwo && !paintsAlready && std::ranges::any_of(fingers, isNew)) _isZooming = true;
    if (!areTwo || !_isZooming) {
        _before = 0;
        return;
    }
    TexturePainter::CancelStroke();  // the first finger touched the figure, but wasn't painting
    const float apart = std::max(1.f, (fingers[1].position - fingers[0].position).Length());
    const float seen = SeenHeight(_zoom) * (_before > 0 ? _before / apart : 1);
    _before = apart;
    const float zoom = std::log(seen / SeenHeight(0)) / std::log(SeenHeight(1) / SeenHeight(0));
    ZoomTo(zoom, (fingers[0].position + fingers[1].position) / 2);
}
// What lies below the pointer stays there.
void SkinEditorScale::ZoomTo(float zoom, Vector2 toward) {
    const float before = MetersAPixel(_zoom), now = MetersAPixel(Clamp01(zoom));
    _middle = _middle + FromMiddle(toward) * (before - now);
    SetZoom(zoom);
}

// --- Where it stands

float SkinEditorScale::SeenHeight(float zoom) {
    constexpr float all = 2.15f, face = 0.42f;  // meters
    return all * std::pow(face / all, zoom);
}
float SkinEditorScale::MetersAPixel(float zoom) const { return SeenHeight(zoom) / float(Screen::Height()); }

// In pixels, from the middle of the room that the panels leave.
Vector2 SkinEditorScale::FromMiddle(Vector2 pixel) const {
    const InterfaceRoot& screen = _room->ItsRoot();
    const auto corners = _room->WorldCorners();
    return pixel - (screen.ToPixels(corners[0]) + screen.ToPixels(corners[2])) / 2;
}

void SkinEditorScale::OnAfterUpdates() {
    constexpr float glides = 14;  // of what is left, each second
    const float share = 1 - std::exp(-glides * Time::RealDelta());
    _shown += (_zoom - _shown) * share;
    _shownMiddle = _shownMiddle + (_middle - _shownMiddle) * share;
    const float half = camera->FieldOfView() / 2 / Degrees;
    const Vector2 screen{float(Screen::Width()), float(Screen::Height())};
    const Vector2 aside = FromMiddle(screen / 2) * MetersAPixel(_shown);
    figure->SetLocalPosition({0, -_shownMiddle.y, 0});
    camera->Object()->SetLocalPosition({_shownMiddle.x + aside.x, aside.y, -SeenHeight(_shown) / 2 / std::tan(half)});
}
