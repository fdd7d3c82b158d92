#include "Screen.h"

#include "Engine/Data/StoredSetting.h"
#include "Engine/Input/Input.h"
#include "Engine/Time/Frame.h"
#include "Engine/Time/RunState.h"
#include "Window.h"

namespace {
    int width = 0, height = 0;  // as the window, until someone says otherwise
    float worldScale = 1;
    bool watched = true;
    BEGINS_ANEW(width, height, worldScale, watched)

    bool isPlayers = false;      // measures and other tools have windows of their own
    std::pair<int, int> opened;  // his window's size before he could change it
    StoredSetting<bool> full("FullScreen", true, [](bool nowFull) {
        if (isPlayers) Window::SetFull(nowFull);
    });
    const Frame::Work change(Stage::Interface, [] {
        if (Input::WentDown(Key::F11)) full = !full;
    });
}

static constexpr const char* windowSize = "WindowSize";
void Screen::Open(const std::string& title, int givenWidth, int givenHeight) {
    if (givenWidth) StoredSettings::Give(full.Name(), "false");
    isPlayers = true;
    const Vector2 usual{1280, 720};
    Vector2 left = StoredSettings::Protected().Get(windowSize, usual);
    if (left.x <= 1) left = usual;  // earlier games have forgotten that of a maximized window: nobody could see it
    Window::Open(title, givenWidth ? givenWidth : int(left.x), givenWidth ? givenHeight : int(left.y));
    if (!givenWidth) Window::FitScreen();  // he may have left it on a larger one
    opened = Window::OwnSize();
    Window::SetFull(full);
}
void Screen::RememberSize() {
    if (!Window::IsOpen()) return;
    const std::pair own = Window::OwnSize();
    if (own == opened) return;  // on a larger screen he wants it as he has left it there
    StoredSettings::Protected().Set(windowSize, Vector2{float(own.first), float(own.second)});
}

int Screen::Width() { return width ? width : Window::Width(); }
int Screen::Height() { return height ? height : Window::Height(); }

void Screen::SetSize(int newWidth, int newHeight) {
    width = newWidth;
    height = newHeight;
}

float Screen::WorldScale() { return worldScale; }
void Screen::SetWorldScale(float share) {
    if (!(share > 0 && share <= 1))
        throw BadValue("the world can't be drawn at " + std::to_string(share) + " of the screen's size");
    worldScale = share;
}

bool Screen::IsWatched() { return watched; }
void Screen::SetWatched(bool nowWatched) { watched = nowWatched; }

bool Screen::IsFull() { return full; }
void Screen::SetFull(bool nowFull) { full = nowFull; }
