#pragma once
#include "Engine/Engine.h"
#include "Engine/Input/Input.h"
#include "Engine/Interface/TextInput.h"
#include "Engine/Interface/Touches.h"

// A key that clicks its object as soon as it goes down; the engine's
// KeyBinding waits until it is let go. Keys that write a text don't count.
class UIKeyBindingSimple : public Component {
public:
    Key key = Key::None;

private:
    void OnFrame() override {
        if (Input::WentDown(key) && !TextInput::IsTyping()) Touches::Click(*Object());
    }

    DESCRIBE(UIKeyBindingSimple, (Component), (key))
};
