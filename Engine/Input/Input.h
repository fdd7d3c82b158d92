#pragma once
#include <string_view>
#include <vector>

#include "Key.h"
#include "Touch.h"

// What the player does with keys, mouse and fingers in this frame.
// Positions are in pixels of the screen, from its lower left.
class Input {
public:
    static bool IsHeld(Key key);
    static bool WentDown(Key key);
    static bool WentUp(Key key);
    static bool AnyWentDown();
    static bool UnknownWentDown();  // a key that has no name here, or one more button of the mouse
    // Whoever has done something with a key that is down takes it: then
    // nobody hears of its release. It is free again with the next press.
    static void Take(Key key);
    static bool IsTaken(Key key);
    // What was typed in this frame, in its order: characters, and keys that went down or repeat while they are held.
    struct Stroke {
        char32_t character = 0;  // 0: a key
        Key key = Key::None;
        bool shift = false, control = false;  // were held
    };
    static const std::vector<Stroke>& Typed();

    // From -1 to 1: "Horizontal" and "Vertical" are the keys for walking,
    // "JoystickHorizontal" and "JoystickVertical" a joystick. "Mouse X" and "Mouse Y" are the
    // mouse's movement in this frame, 1 for 20 pixels; they go on while the cursor is locked.
    static float Axis(std::string_view name);
    // In place of A, D, S and W. The arrow keys always work too.
    static void SetWalkingKeys(Key left, Key right, Key back, Key ahead);
    static Vector2 MousePosition();
    static float Wheel();  // notches, upwards positive

    // The fingers on the screen, in the order in which they came. On a phone, the left mouse button is one of them.
    static const std::vector<Touch>& Touches();
    // The same, but the left mouse button counts as a finger everywhere. For code that knows only touches.
    static const std::vector<Touch>& Pointers();

    // Whether the game is played as on a phone. Set before the first frame.
    static bool IsPhoneLike();
    static void SetPhoneLike(bool phoneLike);
};
