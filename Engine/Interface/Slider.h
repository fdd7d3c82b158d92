#pragma once
#include "Adjuster.h"
#include "TouchNotices.h"
#include "Widget.h"

class LocalizedText;

// A knob on a track, for a value from 0 to 1. With n steps it has n positions; position k reads (k - 1) / (n - 1).
// Setting the value tells of the change at once. A finger that only swipes over it, up or down, moves nothing.
class Slider : public Widget, public TouchNotices, public Adjuster {
public:
    Ref<LocalizedText> percent;  // has the value put in

    float Value() const { return _value; }
    void SetValue(float value);
    int Steps() const { return _steps; }
    void SetSteps(int steps);  // 0: it moves freely
    int Step() const;          // from 1 on
    void SetStep(int step);

private:
    ::Value Adjusted(const Type& kind) const override;
    void Adjust(const ::Value& value) override;
    Vector2 Contents(float) const override { return {200, 32}; }
    void Draw(Brush& brush) override;
    void OnPress(bool pressed) override;
    void OnDrag(Vector2 units) override;
    void OnHover(bool hovered) override;
    void Follow();
    float Nearest(float value) const;

    float _value = 0;
    int _steps = 0;
    bool _pressed = false, _hovered = false;
    enum class Grip { None, Open, Held } _grip = Grip::None;  // open: a finger is on it, and may yet swipe
    Vector2 _way;                                             // of that finger

    DESCRIBE(Slider, (Widget), (onChange, percent, Steps, SetSteps, Value, SetValue, Step, SetStep), (_value, _steps))
};
