/*
 * Turns drags into a yaw and a pitch that others read. OnDrag only gathers movement; OnFrame
 * applies it and picks one of three ways: follow the finger, glide to the goal, or run on by
 * speed. A press, Push and Turn all drop the goal, which would otherwise go before the speed.
 */
#include "UiOnPressRotator.h"

#include <cmath>

#include "Engine/Drawing/TexturePainter.h"
#include "Engine/Interface/Touches.h"

void UiOnPressRotator::Begin(float yaw, float pitch) {
    // From 350 to 10 the yaw is first rewritten as -10, so it glides 20 degrees and not 340.
    _angles.x = std::remainder(_angles.x - yaw, 360.f) + yaw;  // the short way
    _goal = Vector2{yaw, pitch};
    _speed = {};
}

void UiOnPressRotator::Push(float speed) {
    _goal.reset();
    _speed.x = speed;
}
void UiOnPressRotator::Turn(Vector2 by) {
    _goal.reset();
    _angles = _angles + by;
}
void UiOnPressRotator::OnPress(bool pressed) {
    const int finger = Touches::Current().finger;
    // While one finger holds, further presses are ignored, and only the release of that same
    // finger counts.
    if (pressed ? _isPressed : finger != _finger) return;
    _finger = finger;
    _isPressed = pressed;
    if (pressed) _goal.reset();
}
void UiOnPressRotator::OnDrag(Vector2 units) {
    if (!_isPressed || Touches::Current().finger != _finger) return;
    if (TexturePainter::IsPainting()) return;  // a palm beside the brush turns nothing
    if (std::abs(units.x) > 0) Touches::CancelClick();
    _moved -= {units.x * perUnit.x, units.y * perUnit.y};
}

void UiOnPressRotator::OnFrame() {
    const float passed = Time::RealDelta();
    if (passed <= 0) return;
    if (_isPressed) {
        // What the hand did last counts: one that rests before it lets go leaves the thing where it is.
        const Vector2 speed = _moved * (1 / passed);
        // The exponent makes the smoothing independent of the frame rate; at 60 frames a second
        // about a third of the difference is taken over per frame.
        _speed = _speed + (speed - _speed) * (1 - std::exp(-25 * passed));
        _angles = _angles + _moved;
        _moved = {};
        _rests = 0;
    } else if (_goal) {
        const Vector2 way = *_goal - _angles;
        _angles = _angles + way * (1 - std::exp(-6 * passed));
        if (std::abs(way.x) + std::abs(way.y) < 0.5f) _goal.reset();
    } else {
        // Speed fades towards the drift, not towards zero. With a brake of 4, about 14% of the
        // difference is left after half a second.
        _speed = Vector2{drift, 0} + (_speed - Vector2{drift, 0}) * std::exp(-brake * passed);
        _speed.x = Clamp(_speed.x, -fastest, fastest);
        _angles = _angles + _speed * passed;
        _rests += passed;
        if (patience > 0 && _rests > patience && _angles.x != 0) Begin(0, 0);
    }
    // Whichever way was taken, the pitch ends within its limits; the yaw has none.
    _angles.y = Clamp(_angles.y, least, most);
}
