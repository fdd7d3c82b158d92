/*
 * Turns touches into a value from 0 to 1. Presses and drags decide whether the knob is held, and
 * Follow then maps the finger's place to a value. Changes by touch, step or setting all go through
 * SetValue, which snaps, redraws and tells the listeners.
 */
#include "Slider.h"

#include "Brush.h"
#include "Engine/Sound/Sounds.h"
#include "Engine/Time/RunState.h"
#include "Engine/Time/Time.h"
#include "InterfaceRoot.h"
#include "LocalizedText.h"
#include "Touches.h"

float Slider::Nearest(float value) const {
    value = Clamp01(value);
    // A single position is 0; the division below would be by 0.
    if (_steps == 1) return 0;
    // With 5 steps, 0.6 becomes Round(2.4) / 4 = 0.5.
    return _steps > 1 ? Round(value * float(_steps - 1)) / float(_steps - 1) : value;
}

void Slider::SetValue(float value) {
    // Compared after snapping, so a drag within one step tells nobody. Listeners already read the
    // new value.
    const float before = std::exchange(_value, Nearest(value));
    Redraw();
    if (percent) percent->SetArgument(std::to_string(int(Round(_value * 100))));
    if (before != _value) onChange();
}

void Slider::SetSteps(int steps) {
    if (steps < 0) throw BadValue("a slider has 0 steps or more, not " + std::to_string(steps));
    _steps = steps;
    // Snaps the present value to the new steps.
    SetValue(_value);
}

int Slider::Step() const { return _steps > 1 ? 1 + int(Round(_value * float(_steps - 1))) : 1; }
void Slider::SetStep(int step) {
    if (_steps > 1) SetValue(float(step - 1) / float(_steps - 1));
}

// Whole numbers are positions, from 0 on.
::Value Slider::Adjusted(const Type& kind) const {
    return &kind == &TypeOf<int>() ? ::Value(Step() - 1) : ::Value(_value);
}
void Slider::Adjust(const ::Value& value) {
    if (value.Kind() == &TypeOf<int>()) SetStep(value.As<int>() + 1);
    else SetValue(value.As<float>());
}

void Slider::OnPress(bool pressed) {
    if (!IsActive()) return;
    if (pressed && !Touches::MayClick(Touches::Current().position)) return;  // the second half of a double click
    // Must be read before the grip changes below. A finger lifted before it moved far sets the
    // value; a canceled touch doesn't.
    const bool isTap = !pressed && _grip == Grip::Open && Touches::Current().phase == TouchPhase::Ended;
    _grip = !pressed ? Grip::None : Touches::CurrentScheme() == Touches::Scheme::Touch ? Grip::Open : Grip::Held;
    _way = {};
    _pressed = _grip == Grip::Held;
    Redraw();
    if (_pressed || isTap) Follow();
}
void Slider::OnDrag(Vector2 units) {
    constexpr float clear = 8;  // from there on it is known where the finger goes
    if (!IsActive()) return;
    _way += units;
    if (_grip == Grip::Open && _way.Length() >= clear) {
        // Mostly sideways takes the knob; otherwise the slider lets go until the next press.
        _pressed = std::abs(_way.x) > std::abs(_way.y);
        _grip = _pressed ? Grip::Held : Grip::None;
    }
    if (_grip == Grip::Held) Follow();
}
void Slider::OnHover(bool hovered) {
    _hovered = hovered;
    Redraw();
}

constexpr float Knob = 32;

// Whoever moves a knob hears it, though not at each of a hundred steps.
static double ticked = 0;
BEGINS_ANEW(ticked)
static void Tick() {
    constexpr double pause = 0.06;  // seconds
    if (Time::Real() < ticked + pause) return;
    ticked = Time::Real();
    Sounds::Play(Sound::Find("interface/slider"));
}

void Slider::Follow() {
    Touches::CancelClick();
    const Vector3 finger = InterfaceRoot::Above(*Object()).ToWorld(Touches::Current().position);
    const float width = LocalSize().x, x = Object()->ToLocal(finger).x + width / 2;
    const float before = _value;
    // The knob's middle runs from 16 to the width less 16: in a width of 200, x = 100 gives 84 /
    // 168 = 0.5. The lower limit of 1 keeps a narrow track from dividing by 0.
    SetValue((x - Knob / 2) / std::max(1.f, width - Knob));
    if (before != _value) Tick();
}

void Slider::Draw(Brush& brush) {
    const float width = LocalSize().x, middle = Knob / 2 + _value * (width - Knob);
    brush.Sprite("slider track", {0, 10, width, 12});
    brush.Sprite("slider fill", {2, 12, middle - 2, 8});
    const char* const knob = _pressed ? "slider knob pressed" : _hovered ? "slider knob hover" : "slider knob normal";
    brush.Sprite(knob, {middle - Knob / 2, 0, Knob, Knob});
}
