/*
 * Offers one bool to clicks, to code and to whoever adjusts it as a setting.
 */
#pragma once
#include "Adjuster.h"
#include "TouchNotices.h"
#include "Widget.h"

// A switch that is on or off.
class CheckBox : public Widget, public TouchNotices, public Adjuster {
public:
    bool Value() const { return _value; }
    void SetValue(bool value);

private:
    ::Value Adjusted(const Type&) const override { return _value; }
    // Goes through SetValue, so that a setting that brings the same value again neither redraws
    // nor runs onChange.
    void Adjust(const ::Value& value) override { SetValue(value.As<bool>()); }
    Vector2 Contents(float) const override { return {72, 40}; }
    void Draw(Brush& brush) override;
    void OnClick() override;

    bool _value = false;

    DESCRIBE(CheckBox, (Widget), (onChange, Value, SetValue), (_value))
};
