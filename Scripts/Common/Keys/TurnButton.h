#pragma once
#include "Engine/Input/Input.h"

// The right button of the mouse, while it turns what the player looks at. It may also be his key for the menu: a click
// is meant for that, though his hand trembles a little, and a turn is not.
class TurnButton {
public:
    // How far he has turned in this frame, 1 for 20 pixels.
    Vector2 Moved() {
        constexpr float trembles = 0.25f;
        if (!Input::IsHeld(Key::Mouse1)) return {};
        const Vector2 moved{Input::Axis("Mouse X"), Input::Axis("Mouse Y")};
        _way = (Input::WentDown(Key::Mouse1) ? 0 : _way) + moved.Length();
        if (_way > trembles) Input::Take(Key::Mouse1);
        return moved;
    }

private:
    float _way = 0;  // since he holds it
};
