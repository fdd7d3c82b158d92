#include "Screen.h"

#include "Engine/Describe/Describe.h"
#include "Engine/Time/RunState.h"
#include "Window.h"

namespace {
    int width = 0, height = 0;  // as the window, until someone says otherwise
    float worldScale = 1;
    bool full = false;
    BEGINS_ANEW(width, height, worldScale, full)
}

int Screen::Width() { return width ? width : Window::Width(); }
int Screen::Height() { return height ? height : Window::Height(); }

void Screen::SetSize(int newWidth, int newHeight) {
    width = newWidth;
    height = newHeight;
}

float Screen::WorldScale() { return worldScale; }
void Screen::SetWorldScale(float share) {
    if (!(share > 0 && share <= 1)) throw BadValue("the world can't be drawn at " + std::to_string(share) + " of the screen's size");
    worldScale = share;
}

bool Screen::IsFull() { return full; }
void Screen::SetFull(bool nowFull) {
    full = nowFull;
    Window::SetFull(full);
}
