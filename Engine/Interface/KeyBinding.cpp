#include "KeyBinding.h"

#include "Engine/Input/Input.h"
#include "TextInput.h"
#include "Touches.h"

void KeyBinding::OnFrame() {
    if (!_pressed && Input::WentDown(key) && !TextInput::IsTyping()) Press(true);
    if (_pressed && !Input::IsHeld(key)) {
        Press(false);
        Touches::Click(*Object());
    }
}

// A key that is held while the binding ends lets go, without a click.
void KeyBinding::OnDeactivated() {
    if (_pressed) Press(false);
}

void KeyBinding::Press(bool pressed) {
    _pressed = pressed;
    Touches::Press(*Object(), pressed);
}
