/*
 * Flips its value on a click while it is active, and redraws and tells of it only when the value
 * really changes.
 */
#include "CheckBox.h"

#include "Brush.h"

void CheckBox::SetValue(bool value) {
    if (_value == value) return;
    _value = value;
    Redraw();
    onChange();
}

void CheckBox::OnClick() {
    if (IsActive()) SetValue(!_value);
}

void CheckBox::Draw(Brush& brush) {
    const std::string state = _value ? "on" : "off";
    brush.Sprite("toggle " + state, {0, 0, 72, 40});
    brush.Sprite("toggle knob " + state, {_value ? 32.f : 0.f, 0, 40, 40});
}
