#pragma once

// The picture of the game, in pixels. Its size is its own: it is scaled into the window, and the desktop's mode never changes.
class Screen {
public:
    static int Width();
    static int Height();
    static float AspectRatio() { return float(Width()) / float(Height()); }
    // A size of 0 changes nothing.
    static void SetSize(int width, int height);

    static bool IsFull();
    static void SetFull(bool full);
};
