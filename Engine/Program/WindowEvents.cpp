/*
 * Turns what SDL reports into the engine's input and the program's state. TakeEvents empties SDL's
 * queue and hands each event to the general Take, which picks by type: window events pause or
 * focus the program, a quit ends it, and keys, text, wheel, mouse and fingers go on to InputFeed.
 * Positions pass through OnScreen, which turns the y axis over, as SDL counts from the top. The
 * mask of missed mouse buttons is the only thing remembered between calls; it is set when the
 * focus comes back.
 */
#include <SDL.h>

#include <unordered_map>

#include "Engine/Input/Cursor.h"
#include "Engine/Input/InputFeed.h"
#include "Program.h"
#include "Screen.h"
#include "Window.h"

namespace {
    // Scancodes stand for places on the keyboard, not for letters, so the result doesn't depend on
    // the layout; what is typed comes as SDL_TEXTINPUT instead. A key that is in neither the
    // ranges nor the table gives Key::None.
    Key KeyOf(SDL_Scancode code) {
        // clang-format off
        static const std::unordered_map<int, Key> others{
            {SDL_SCANCODE_0, Key::Alpha0}, {SDL_SCANCODE_SPACE, Key::Space},
            {SDL_SCANCODE_RETURN, Key::Return}, {SDL_SCANCODE_KP_ENTER, Key::Return},
            {SDL_SCANCODE_TAB, Key::Tab}, {SDL_SCANCODE_ESCAPE, Key::Escape},
            {SDL_SCANCODE_BACKSPACE, Key::Backspace}, {SDL_SCANCODE_DELETE, Key::Delete},
            {SDL_SCANCODE_INSERT, Key::Insert}, {SDL_SCANCODE_HOME, Key::Home}, {SDL_SCANCODE_END, Key::End},
            {SDL_SCANCODE_PAGEUP, Key::PageUp}, {SDL_SCANCODE_PAGEDOWN, Key::PageDown},
            {SDL_SCANCODE_UP, Key::UpArrow}, {SDL_SCANCODE_DOWN, Key::DownArrow},
            {SDL_SCANCODE_LEFT, Key::LeftArrow}, {SDL_SCANCODE_RIGHT, Key::RightArrow},
            {SDL_SCANCODE_LSHIFT, Key::LeftShift}, {SDL_SCANCODE_RSHIFT, Key::RightShift},
            {SDL_SCANCODE_LCTRL, Key::LeftControl}, {SDL_SCANCODE_RCTRL, Key::RightControl},
            {SDL_SCANCODE_LALT, Key::LeftAlt}, {SDL_SCANCODE_RALT, Key::RightAlt},
            {SDL_SCANCODE_MINUS, Key::Minus}, {SDL_SCANCODE_EQUALS, Key::Equals},
            {SDL_SCANCODE_COMMA, Key::Comma}, {SDL_SCANCODE_PERIOD, Key::Period},
            {SDL_SCANCODE_SLASH, Key::Slash}, {SDL_SCANCODE_BACKSLASH, Key::Backslash},
            {SDL_SCANCODE_SEMICOLON, Key::Semicolon}, {SDL_SCANCODE_APOSTROPHE, Key::Quote},
            {SDL_SCANCODE_GRAVE, Key::BackQuote},
            {SDL_SCANCODE_LEFTBRACKET, Key::LeftBracket}, {SDL_SCANCODE_RIGHTBRACKET, Key::RightBracket}};
        // clang-format on
        const auto within = [&](SDL_Scancode first, SDL_Scancode last) { return code >= first && code <= last; };
        // Ranges go by distance, so Key must keep A to Z, Alpha1 to Alpha9 and F1 to F12 without
        // gaps and in SDL's order. SDL_SCANCODE_D is 3 after A and becomes Key::A + 3.
        if (within(SDL_SCANCODE_A, SDL_SCANCODE_Z)) return Key(int(Key::A) + code - SDL_SCANCODE_A);
        // In SDL 0 follows 9 instead of coming before 1, so it has its own entry in the table.
        if (within(SDL_SCANCODE_1, SDL_SCANCODE_9)) return Key(int(Key::Alpha1) + code - SDL_SCANCODE_1);
        if (within(SDL_SCANCODE_F1, SDL_SCANCODE_F12)) return Key(int(Key::F1) + code - SDL_SCANCODE_F1);
        const auto other = others.find(code);
        return other == others.end() ? Key::None : other->second;
    }

    Key ButtonOf(uint8_t button) {
        if (button == SDL_BUTTON_LEFT) return Key::Mouse0;
        if (button == SDL_BUTTON_RIGHT) return Key::Mouse1;
        return button == SDL_BUTTON_MIDDLE ? Key::Mouse2 : Key::None;
    }

    // Buttons that were let go where nobody told this window, such as on another desktop. SDL still takes them for held
    // and is silent about their next press, so it is looked for here.
    uint32_t missed = 0;
    // Takes a mask of SDL_BUTTON bits. With missed at 5 (left 1, right 4) and pressed at 1, Mouse0
    // is pressed and missed becomes 4.
    void HearMissed(uint32_t pressed) {
        for (uint8_t button : {SDL_BUTTON_LEFT, SDL_BUTTON_MIDDLE, SDL_BUTTON_RIGHT})
            if (missed & pressed & SDL_BUTTON(button)) InputFeed::Press(ButtonOf(button));
        // A bit goes as soon as its press was fed, so the same press isn't fed again by the next
        // call.
        missed &= ~pressed;
    }

    // From shares of the window, counted from its upper left.
    Vector2 OnScreen(float x, float y) { return {x * float(Screen::Width()), (1 - y) * float(Screen::Height())}; }

    void Take(const SDL_WindowEvent& event) {
        switch (event.event) {
            case SDL_WINDOWEVENT_MINIMIZED:
            case SDL_WINDOWEVENT_HIDDEN:
                return Program::SetPaused(true);
            case SDL_WINDOWEVENT_RESTORED:
            case SDL_WINDOWEVENT_SHOWN:
                return Program::SetPaused(false);
            case SDL_WINDOWEVENT_FOCUS_LOST:
                // The global mouse state also shows clicks in other windows. Bits left here would
                // make TakeEvents feed those as presses in this one.
                missed = 0;
                return Program::SetFocused(false);
            case SDL_WINDOWEVENT_FOCUS_GAINED:
                // Held for SDL, but up on the desktop. If SDL holds left and right (1 | 4 = 5) and
                // the desktop only right (4), 5 & ~4 leaves 1: the left one.
                missed = SDL_GetMouseState(nullptr, nullptr) & ~SDL_GetGlobalMouseState(nullptr, nullptr);
                return Program::SetFocused(true);
        }
    }

    void Take(const SDL_MouseMotionEvent& event) {
        // A locked cursor has no place that counts, only steps. SDL's y grows downwards, so its
        // sign is turned.
        if (Cursor::IsLocked()) return InputFeed::MoveMouseBy({float(event.xrel), float(-event.yrel)});
        // Starting at 1 keeps the divisions below from meeting a zero when SDL finds no window for
        // the id.
        int width = 1, height = 1;
        SDL_GetWindowSize(SDL_GetWindowFromID(event.windowID), &width, &height);
        // Event and window size share a unit that may differ from Screen's pixels, hence the
        // shares. In a window of 1280 x 720 the point (320, 180) is (0.25, 0.25), and on a Screen
        // of 1920 x 1080 that is (480, 810).
        InputFeed::MoveMouseTo(OnScreen(float(event.x) / float(width), float(event.y) / float(height)));
    }

    // SDL gives fingers as shares of the window already, so nothing is divided here. Moved stays
    // for SDL_FINGERMOTION, the third type that gets here.
    void Take(const SDL_TouchFingerEvent& event) {
        TouchPhase phase = TouchPhase::Moved;
        if (event.type == SDL_FINGERDOWN) phase = TouchPhase::Began;
        if (event.type == SDL_FINGERUP) phase = TouchPhase::Ended;
        InputFeed::MoveFinger(event.fingerId, phase, OnScreen(event.x, event.y));
    }

    void Take(const SDL_Event& event) {
        switch (event.type) {
            case SDL_QUIT:
                return Program::Quit();
            case SDL_WINDOWEVENT:
                return Take(event.window);
            case SDL_KEYDOWN:
                return InputFeed::Press(KeyOf(event.key.keysym.scancode));
            case SDL_KEYUP:
                return InputFeed::Release(KeyOf(event.key.keysym.scancode));
            case SDL_TEXTINPUT:
                return InputFeed::Type(event.text.text);
            case SDL_MOUSEMOTION:
                return Take(event.motion);
            case SDL_MOUSEBUTTONDOWN:
                return InputFeed::Press(ButtonOf(event.button.button));
            case SDL_MOUSEBUTTONUP:
                // If a missed button went down and up between two looks at the desktop, this is
                // the first sign of it, so its press is fed before the release. If it was heard
                // before, its bit is gone and nothing is added.
                HearMissed(SDL_BUTTON(event.button.button));
                return InputFeed::Release(ButtonOf(event.button.button));
            case SDL_MOUSEWHEEL:
                return InputFeed::TurnWheel(event.wheel.preciseY);
            case SDL_FINGERDOWN:
            case SDL_FINGERMOTION:
            case SDL_FINGERUP:
                return Take(event.tfinger);
        }
    }
}

void Window::TakeEvents() {
    for (SDL_Event event; SDL_PollEvent(&event);) Take(event);
    // After the queue, so that a change of focus in it has already set or cleared the mask. The
    // desktop is asked only while a bit is left.
    if (missed) HearMissed(SDL_GetGlobalMouseState(nullptr, nullptr));
}
