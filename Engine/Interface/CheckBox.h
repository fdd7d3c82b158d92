#pragma once
#include "Engine/Events/ActionList.h"
#include "TouchNotices.h"
#include "Widget.h"

// A switch that is on or off.
class CheckBox : public Widget, public TouchNotices {
public:
    ActionList onChange;

    bool Value() const { return _value; }
    void SetValue(bool value);

private:
    Vector2 Contents(float) const override { return {72, 40}; }
    void Draw(Brush& brush) override;
    void OnClick() override;

    bool _value = false;

    DESCRIBE(CheckBox, (Widget), (onChange, Value, SetValue), (_value))
};
