/*
 * Turns window events into a state that holds still for a whole frame. InputFeed only puts events
 * into a queue; BeginFrame runs them in order at the input stage, and the Input methods read what
 * came of it. An event that can't take effect yet answers false and waits for the next frame, and
 * all behind it wait too, so that their order is kept. Such an event is run again from its start,
 * so whatever it did before it refused must bear repeating.
 */
#include "Input.h"

#include <algorithm>
#include <array>
#include <deque>
#include <functional>

#include "Cursor.h"
#include "Engine/Program/Screen.h"
#include "Engine/Text/Text.h"
#include "Engine/Time/Frame.h"
#include "Engine/Time/RunState.h"
#include "InputFeed.h"

namespace {
    // Mouse2 has to stay the last key, or those after it would fall outside the array.
    constexpr size_t KeyCount = size_t(Key::Mouse2) + 1;
    constexpr float AxisPerPixel = 0.05f;
    constexpr int64_t LeftButton = -1;  // as a finger

    // While held lasts, down and up are true for one frame only; taken stays until the key is
    // pressed anew.
    struct KeyState {
        bool held = false, down = false, up = false, taken = false;
    };

    struct Finger : Touch {
        int64_t source;  // who it is to the window

        bool IsOver() const { return phase == TouchPhase::Ended || phase == TouchPhase::Canceled; }
    };

    struct State {
        std::deque<std::function<bool()>> waiting;  // each answers whether it could take effect in this frame

        std::array<KeyState, KeyCount> keys;
        bool unknownDown = false;
        std::vector<Input::Stroke> typed;
        Vector2 mouse, mouseMovement, stick;
        float wheel = 0;

        std::vector<Finger> fingers;
        int landed = 0;  // so many fingers until now
        std::vector<Touch> touches, pointers;
    } state;

    struct WalkingKeys {
        Key left = Key::A, right = Key::D, back = Key::S, ahead = Key::W;
    } walking;
    bool phoneLike = false;
    BEGINS_ANEW(state, walking, phoneLike)

    KeyState& StateOf(Key key) { return state.keys[size_t(key)]; }

    // Refuses a second change of the same key in one frame. With press, release and press all
    // queued at once, the first frame sees down, the second up, the third down again, so that even
    // the shortest tap is noticed. Setting what is already so succeeds without a new down or up.
    bool SetKey(Key key, bool held) {
        KeyState& now = StateOf(key);
        if (now.held == held) return true;
        if (held ? now.up : now.down) return false;
        now.held = held;
        if (held) now.taken = false;
        (held ? now.down : now.up) = true;
        return true;
    }

    // A finger can't end in the frame in which it began, nor do anything more in the one in which
    // it ended; both wait. Events of an unknown finger are dropped with true, because false would
    // block the queue for good.
    bool SetFinger(int64_t source, TouchPhase phase, Vector2 position) {
        const auto known = std::ranges::find(state.fingers, source, &Finger::source);
        if (known == state.fingers.end()) {
            // Each has a number of its own: whoever missed that one has left doesn't take the next for it.
            if (phase == TouchPhase::Began) state.fingers.push_back({{state.landed++, phase, position, {}}, source});
            return true;
        }
        const bool ends = phase == TouchPhase::Ended || phase == TouchPhase::Canceled;
        if (known->IsOver() || (ends && known->phase == TouchPhase::Began)) return false;
        known->movement += position - known->position;
        known->position = position;
        // A finger that lands and moves within one frame stays at Began, or its landing would go
        // unseen.
        if (ends) known->phase = phase;
        else if (known->phase != TouchPhase::Began) known->phase = TouchPhase::Moved;
        return true;
    }

    void SetMouse(Vector2 position) {
        state.mouse = position;
        // The held left button is also a finger, which has to follow the mouse.
        if (StateOf(Key::Mouse0).held) SetFinger(LeftButton, TouchPhase::Moved, position);
    }

    // On a phone the first finger moves the mouse and is its left button.
    bool SetFirstFinger(TouchPhase phase, Vector2 position) {
        state.mouse = position;
        if (phase == TouchPhase::Moved || phase == TouchPhase::Stationary) return true;
        return SetKey(Key::Mouse0, phase == TouchPhase::Began);
    }

    // Clears what counts for one frame. Held keys, the mouse position and the stick stay as they
    // are, since no event comes while they don't change. Fingers that ended were shown for one
    // frame and go now.
    void ForgetLastFrame() {
        for (KeyState& key : state.keys) key.down = key.up = false;
        state.unknownDown = false;
        state.typed.clear();
        state.mouseMovement = {};
        state.wheel = 0;
        std::erase_if(state.fingers, &Finger::IsOver);
        for (Finger& finger : state.fingers) {
            finger.phase = TouchPhase::Stationary;
            finger.movement = {};
        }
    }

    void BeginFrame() {
        // Must come before the events: SetKey and SetFinger would refuse them because of the last
        // frame's changes.
        ForgetLastFrame();
        // Centering goes past mouseMovement, so it doesn't turn the view.
        if (Cursor::IsLocked()) SetMouse({float(Screen::Width()) / 2, float(Screen::Height()) / 2});
        while (!state.waiting.empty() && state.waiting.front()()) state.waiting.pop_front();

        // Pointers include the left button's finger, touches do so only when phoneLike is set.
        state.pointers.assign(state.fingers.begin(), state.fingers.end());
        state.touches.clear();
        for (const Finger& finger : state.fingers)
            if (phoneLike || finger.source != LeftButton) state.touches.push_back(finger);
    }
    const Frame::Work beginFrame(Stage::Input, &BeginFrame);

    // Gives -1, 0 or 1. Two keys for the same side don't add up, and opposite ones cancel: A with
    // the right arrow is 0.
    float Between(Key low, Key otherLow, Key high, Key otherHigh) {
        return float(Input::IsHeld(high) || Input::IsHeld(otherHigh)) -
            float(Input::IsHeld(low) || Input::IsHeld(otherLow));
    }
}

// ---------------------------------------------------------------- what the game reads

bool Input::IsHeld(Key key) { return StateOf(key).held; }
bool Input::WentDown(Key key) { return StateOf(key).down; }
// Whoever takes a key hides its release from the others, but not that it is held or went down.
bool Input::WentUp(Key key) { return StateOf(key).up && !IsTaken(key); }
bool Input::AnyWentDown() { return std::ranges::any_of(state.keys, &KeyState::down); }
bool Input::UnknownWentDown() { return state.unknownDown; }
void Input::Take(Key key) { StateOf(key).taken = true; }
bool Input::IsTaken(Key key) { return StateOf(key).taken; }
const std::vector<Input::Stroke>& Input::Typed() { return state.typed; }

// The mouse axes are movement in this frame and have no limit: 20 pixels give 1, 60 give 3. The
// key axes stay within -1 and 1.
float Input::Axis(std::string_view name) {
    if (name == "Horizontal") return Between(walking.left, Key::LeftArrow, walking.right, Key::RightArrow);
    if (name == "Vertical") return Between(walking.back, Key::DownArrow, walking.ahead, Key::UpArrow);
    if (name == "Mouse X") return state.mouseMovement.x * AxisPerPixel;
    if (name == "Mouse Y") return state.mouseMovement.y * AxisPerPixel;
    if (name == "JoystickHorizontal") return state.stick.x;
    if (name == "JoystickVertical") return state.stick.y;
    throw BadValue("there is no axis \"" + std::string(name) + "\"");
}

void Input::SetWalkingKeys(Key left, Key right, Key back, Key ahead) { walking = {left, right, back, ahead}; }

Vector2 Input::MousePosition() { return state.mouse; }
float Input::Wheel() { return state.wheel; }
const std::vector<Touch>& Input::Touches() { return state.touches; }
const std::vector<Touch>& Input::Pointers() { return state.pointers; }
bool Input::IsPhoneLike() { return phoneLike; }
void Input::SetPhoneLike(bool like) { phoneLike = like; }

// ---------------------------------------------------------------- what the player does

static void Queue(std::function<bool()> event) { state.waiting.push_back(std::move(event)); }
// What never has to wait for the next frame.
static void QueueChange(auto change) {
    Queue([=] {
        change();
        return true;
    });
}
// Shift and control are read while the queue runs, so they are as they were at this stroke, even
// if released later in the same frame.
static void AddTyped(Key key, char32_t character = 0) {
    const auto isHeld = [](Key left, Key right) { return Input::IsHeld(left) || Input::IsHeld(right); };
    const bool shift = isHeld(Key::LeftShift, Key::RightShift), control = isHeld(Key::LeftControl, Key::RightControl);
    state.typed.push_back({character, key, shift, control});
}

void InputFeed::Press(Key key) {
    if (key == Key::None) return Queue([] { return state.unknownDown = true; });
    Queue([=] {
        if (!SetKey(key, true)) return false;
        // A press of a key that is already held gets here too: it adds another stroke, but no new
        // down.
        AddTyped(key);
        if (key == Key::Mouse0) SetFinger(LeftButton, TouchPhase::Began, state.mouse);
        return true;
    });
}
void InputFeed::Release(Key key) {
    Queue([=] {
        if (!SetKey(key, false)) return false;
        if (key == Key::Mouse0) SetFinger(LeftButton, TouchPhase::Ended, state.mouse);
        return true;
    });
}
// Backspace and newline become strokes of their keys, yet those keys are neither held nor down by
// it.
void InputFeed::Type(const std::string& characters) {
    QueueChange([=] {
        for (std::string_view rest = characters; !rest.empty();) {
            const char32_t character = Text::Take(rest);
            if (character == '\b') AddTyped(Key::Backspace);
            else if (character == '\n') AddTyped(Key::Return);
            else AddTyped(Key::None, character);
        }
    });
}

void InputFeed::MoveMouseTo(Vector2 position) {
    QueueChange([=] {
        // Needs the old position, so it has to come before SetMouse.
        state.mouseMovement += position - state.mouse;
        SetMouse(position);
    });
}
// Movement counts in full even where the position can't follow. At x = 5, a move by -20 gives
// movement -20 and position 0; a locked cursor keeps its position altogether.
void InputFeed::MoveMouseBy(Vector2 pixels) {
    QueueChange([=] {
        state.mouseMovement += pixels;
        const Vector2 to = state.mouse + pixels;
        if (!Cursor::IsLocked())
            SetMouse({std::clamp(to.x, 0.f, float(Screen::Width())), std::clamp(to.y, 0.f, float(Screen::Height()))});
    });
}
void InputFeed::TurnWheel(float notches) {
    QueueChange([=] { state.wheel += notches; });
}
void InputFeed::MoveStick(Vector2 position) {
    QueueChange([=] { state.stick = position; });
}

void InputFeed::MoveFinger(int64_t finger, TouchPhase phase, Vector2 position) {
    Queue([=] {
        if (!SetFinger(finger, phase, position)) return false;
        // The first is the one that landed earliest of those still listed. One that has ended
        // keeps its place until the next frame; after that the next finger moves the mouse.
        const bool isFirst = !state.fingers.empty() && state.fingers.front().source == finger;
        return !phoneLike || !isFirst || SetFirstFinger(phase, position);
    });
}

// Listeners are told at once, but the release itself waits its turn behind earlier events. A key
// that went down in this frame makes it stop and start over in the next one, where keys already
// released are simply passed over.
void InputFeed::ReleaseAll() {
    onReleaseAll();
    Queue([] {
        for (size_t i = 1; i < KeyCount; i++)
            if (!SetKey(Key(i), false)) return false;
        // Canceled rather than Ended, so that a reader can tell this from a finger that was
        // lifted.
        for (const Finger& finger : state.fingers)
            if (!finger.IsOver() && !SetFinger(finger.source, TouchPhase::Canceled, finger.position)) return false;
        state.stick = {};
        return true;
    });
}
