#pragma once
#include "Engine/Input/Key.h"
#include "Engine/Objects/SceneObject.h"

// A key that does what a finger on its object does. While it is disabled, the key does nothing.
class KeyBinding : public Component {
public:
    Key key = Key::None;

private:
    void OnFrame() override;
    void OnDeactivated() override;
    void Press(bool pressed);

    bool _pressed = false;

    DESCRIBE(KeyBinding, (Component), (key))
};
