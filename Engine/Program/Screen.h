#pragma once

// Where the game is seen, in pixels: its window. The desktop's mode never changes.
class Screen {
public:
    static int Width();
    static int Height();
    static float AspectRatio() { return float(Width()) / float(Height()); }
    // For tests, which have no window.
    static void SetSize(int width, int height);

    // What cameras see can be drawn smaller, at this share of the width and height, and stretched. The interface is always sharp.
    static float WorldScale();
    static void SetWorldScale(float share);

    static bool IsFull();
    static void SetFull(bool full);
};
