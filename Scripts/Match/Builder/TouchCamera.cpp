/*
 * Moves the builder's camera around a middle point over the land. Input changes _view, where the
 * camera should go, while _shown eases after it and is what Place turns into a position and
 * rotation. In a frame input comes first, then the limits in Stay, then the easing, then Place.
 * The middle's height is counted from _land, which glides toward the ground below it, and _lift
 * raises the camera over land and buildings.
 */
#include "TouchCamera.h"

#include <algorithm>

#include "BuilderController.h"
#include "BuilderInterfaceController.h"
#include "BuiltMap.h"
#include "ElementPlace.h"
#include "Engine/Input/Input.h"
#include "Engine/Interface/TextInput.h"
#include "Engine/Interface/Touches.h"
#include "Engine/Program/Screen.h"
#include "MenuController.h"

const TouchCamera::View TouchCamera::overview{{11, 0, 0}, -40, 32, 94};

void TouchCamera::TerrainMode(bool state) {
    // Without this a second call with true would overwrite _before with the overview, and the
    // player's view would be lost.
    if (state == _inTerrainMode) return;
    _inTerrainMode = state;
    if (state) _before = _view;
    _view = state ? overview : _before;
}

void TouchCamera::OnActivated() {
    constexpr float slow = 0.25f;  // for a second the whole island is there
    const bool fliesIn = std::exchange(_fliesIn, false);
    _shown = fliesIn ? overview : _view;
    if (fliesIn) _haste = slow;
    Place();
}

void TouchCamera::OnFrame() {
    constexpr float usual = 12, hastens = 2.2f;
    if (BuilderController::isWalking) return;
    // Left alone, the haste grows from 0.25 to about 2.3 in one second and reaches 12 after about
    // 1.8. A pointer sets it to 12 at once, so the camera doesn't lag behind the player.
    _haste = Input::Pointers().empty() ? std::min(usual, _haste * std::exp(hastens * Time::RealDelta())) : usual;
    if (!_inTerrainMode) {
        UseFingers();
        UseMouse();
        UseKeys();
        Stay();
    }
    // This form makes the easing independent of the frame rate: at a haste of 12 and 60 frames a
    // second it covers about 18 percent of what is left.
    const float share = 1 - std::exp(-_haste * Time::RealDelta());
    _shown.middle += (_view.middle - _shown.middle) * share;
    _shown.yaw += (_view.yaw - _shown.yaw) * share;
    _shown.pitch += (_view.pitch - _shown.pitch) * share;
    _shown.distance += (_view.distance - _shown.distance) * share;
    Place();
}

// --- What the player does

void TouchCamera::UseFingers() {
    std::vector<Touch> touches;
    for (const Touch& touch : Input::Pointers()) {
        if (touch.phase == TouchPhase::Began && !Touches::OnPanelsAt(touch.position)) _fingers.push_back(touch.finger);
        if (std::ranges::count(_fingers, touch.finger)) touches.push_back(touch);
    }
    // Fingers are forgotten only after the touches were gathered, so the movement of their last
    // frame still counts.
    std::erase_if(_fingers, [](int finger) {
        const auto touch = std::ranges::find(Input::Pointers(), finger, &Touch::finger);
        return touch == Input::Pointers().end() || touch->phase == TouchPhase::Ended ||
            touch->phase == TouchPhase::Canceled;
    });
    const auto blocks = [this](const Touch& touch) {
        return touch.finger == _currentTouchID && touch.phase != TouchPhase::Ended;
    };
    // While the finger in _currentTouchID is down, no finger moves the camera; the number is
    // cleared once that one has ended or is gone.
    if (std::ranges::none_of(Input::Pointers(), blocks)) _currentTouchID = -1;
    if (_currentTouchID >= 0) return;
    if (touches.size() == 1) Pan(touches[0].movement);
    if (touches.size() == 2) Pinch(touches[0], touches[1]);
}

void TouchCamera::UseMouse() {
    constexpr float nearer = 0.85f, turns = 5;  // a notch; degrees for 20 pixels
    if (Input::IsPhoneLike()) return;
    if (const float notches = Input::Wheel(); notches != 0 && !Touches::OnPanelsAt(Input::MousePosition()))
        Zoom(std::pow(nearer, notches), Input::MousePosition());
    const Vector2 moved = _turnButton.Moved();
    _view.yaw += moved.x * turns;
    _view.pitch -= moved.y * turns;
}

void TouchCamera::UseKeys() {
    constexpr float speed = 0.9f;  // screens a second
    if (TextInput::IsTyping() || MenuController::IsAnyOpened()) return;
    const Vector2 way{Input::Axis("Horizontal"), Input::Axis("Vertical")};
    Pan(way * (-speed * float(Screen::Height()) * Time::RealDelta()));
}

void TouchCamera::PanAtEdge(Vector2 pointer) {
    if (_inTerrainMode) return;
    constexpr float near = 0.06f, speed = 0.7f;
    const float width = float(Screen::Width()), height = float(Screen::Height()), room = near * height;
    // Gives -1 at 0, 1 at the far border and 0 in between: on a height of 1000 the room is 60, so
    // 970 gives 0.5 and 30 gives -0.5.
    const auto beyond = [&](float place, float most) {
        return Clamp((place - most) / room + 1, 0.f, 1.f) - Clamp(1 - place / room, 0.f, 1.f);
    };
    const bool isOnPalette = pointer.x > width * BuilderInterfaceController::PaletteBegins;
    const float aside = isOnPalette ? 0 : beyond(pointer.x, width * 2);
    Pan(Vector2{aside, beyond(pointer.y, height)} * (-speed * height * Time::RealDelta()));
}

// What the player has under the finger stays there.
void TouchCamera::Pan(Vector2 pixels) {
    const float angle = Object()->Get<Camera>()->FieldOfView() / 2 / Degrees;
    const float meters = 2 * _shown.distance * std::tan(angle) / float(Screen::Height());  // that a pixel shows
    // The land is seen at a slant, so a pixel upward spans more of it, at a pitch of 30 degrees
    // twice as much. The flattest pitch in Stay keeps the divisor away from 0.
    const Vector3 onLand(pixels.x, 0, pixels.y / std::sin(_shown.pitch / Degrees));
    const Vector3 way = Quaternion::Euler(0, _shown.yaw, 0) * onLand * meters;
    // Both views move by the same way, so the land follows at once instead of easing after the
    // finger.
    _view.middle += -way;
    _shown.middle += -way;
}

void TouchCamera::Pinch(const Touch& one, const Touch& other) {
    constexpr float tilts = 60;  // degrees for the height of the screen
    const Vector2 now = other.position - one.position, before = now - (other.movement - one.movement);
    if (now.Length() < 1 || before.Length() < 1) return;
    Zoom(before.Length() / now.Length(), (one.position + other.position) / 2);
    const float turn = std::atan2(now.y, now.x) - std::atan2(before.y, before.x);
    // The remainder takes the short way round: from 179 to -179 degrees is a turn of 2, not of
    // -358.
    _view.yaw += std::remainder(turn, 2 * std::numbers::pi_v<float>) * Degrees;
    _view.pitch -= (one.movement.y + other.movement.y) / 2 / float(Screen::Height()) * tilts;
}

void TouchCamera::Zoom(float factor, Vector2 toward) {
    constexpr float nearest = 7, furthest = 75;
    const float before = _view.distance;
    _view.distance = Clamp(before * factor, nearest, furthest);
    const Ray ray = Object()->Get<Camera>()->ScreenRay(toward);
    // The middle goes toward the point by the same share by which the distance shrinks: from 40 to
    // 20 it goes half way. The clamped distance is used, so nothing slides at the limits, and
    // _land is taken off because Place adds it again.
    if (const std::optional<Hit> hit = Physics::Ray(ray.origin, ray.direction, 2 * furthest))
        _view.middle += (hit->point - Vector3::Up * _land - _view.middle) * (1 - _view.distance / before);
}

// --- Where it may be

void TouchCamera::Stay() {
    constexpr float flattest = 18, steepest = 82, highest = 25;
    // Pan moves _shown too, so it needs the same limits or it would show what lies beyond them.
    // The distance is limited in Zoom.
    for (View* const view : {&_view, &_shown}) {
        view->middle.x = Clamp(view->middle.x, -BuiltMap::Edge, BuiltMap::Edge);
        view->middle.y = Clamp(view->middle.y, 0.f, highest);
        view->middle.z = Clamp(view->middle.z, -BuiltMap::Edge, BuiltMap::Edge);
        view->pitch = Clamp(view->pitch, flattest, steepest);
    }
}

void TouchCamera::Place() {
    constexpr float room = 2.5f, sky = 100;  // meters: around it, and from where the land is looked for
    constexpr float glides = 8;              // of what is left, each second
    constexpr float palette = 0.1f;          // so much further to the right, as more lies over the map there
    const Ref<Camera> camera = Object()->Get<Camera>();
    const float aside = palette * std::tan(camera->FieldOfView() / 2 / Degrees) * Screen::AspectRatio();
    const Quaternion rotation = Quaternion::Euler(_shown.pitch, _shown.yaw, 0);
    const float share = 1 - std::exp(-glides * Time::RealDelta());
    const auto glide = [share](float& value, float to) { value += (to - value) * share; };
    glide(_land, ElementPlace::LandAt({_shown.middle.x, 0, _shown.middle.z}));
    Vector3 place = _shown.middle + Vector3::Up * _land + rotation * Vector3(aside, 0, -1) * _shown.distance;
    static const LayerMask buildings = LayerMask(Physics::Usual).Without(Layers::Find("Terrain"));
    // The land is left out here, as LandAt measures it. The cast gives the height of the sphere's
    // middle, so the room is already in it: over a flat roof at 10 m it stops after 87.5 m, which
    // makes 12.5.
    const std::optional<Hit> below = Physics::SphereCast({place.x, sky, place.z}, room, -Vector3::Up, sky, buildings);
    const float land = ElementPlace::LandAt({place.x, 0, place.z});
    const float lowest = std::max(below ? sky - below->distance : 0, land + room);
    // Nothing is pulled down here: the lift glides back to 0 where the way is free, and gliding
    // softens the jump at a building's edge.
    glide(_lift, std::max(0.f, lowest - place.y));
    place.y += _lift;
    Object()->SetPosition(place);
    Object()->SetRotation(rotation);
}
