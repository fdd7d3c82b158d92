#include "Screen.h"

#include "Engine/Time/RunState.h"
#include "Window.h"

namespace {
    int width = 0, height = 0;  // as the window, until someone says otherwise
    bool full = false;
    BEGINS_ANEW(width, height, full)
}

int Screen::Width() { return width ? width : Window::Width(); }
int Screen::Height() { return height ? height : Window::Height(); }

void Screen::SetSize(int newWidth, int newHeight) {
    if (newWidth <= 0 || newHeight <= 0) return;
    width = newWidth;
    height = newHeight;
}

bool Screen::IsFull() { return full; }
void Screen::SetFull(bool nowFull) {
    full = nowFull;
    Window::SetFull(full);
}
