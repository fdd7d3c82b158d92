#pragma once
#include <string>

// Where the game is seen, in pixels: its window. The desktop's mode never changes.
class Screen {
public:
    // The window, as the player has left it: at his first start it
    // fills the screen. With a size it is a window of that size.
    static void Open(const std::string& title, int width = 0, int height = 0);
    static void RememberSize();

    static int Width();
    static int Height();
    static float AspectRatio() { return float(Width()) / float(Height()); }
    // For tests, which have no window.
    static void SetSize(int width, int height);

    // What cameras see can be drawn smaller, at this share of the
    // width and height, and stretched. The interface is always sharp.
    static float WorldScale();
    static void SetWorldScale(float share);

    // False in a game that plays without a window for others: nothing
    // need be painted there. Tests look at panels without one.
    static bool IsWatched();
    static void SetWatched(bool watched);

    // Whether the window fills the screen. F11 changes it; it is the
    // player's setting "FullScreen", which holds at the next start, too.
    static bool IsFull();
    static void SetFull(bool full);
};
