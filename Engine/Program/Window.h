#pragma once

// The window that the game is seen in. Tests have none, and all but the picture goes on.
class Window {
public:
    // Also makes an OpenGL context and leaves it current on this thread.
    static void Open(int width, int height);
    static void Close();
    static bool IsOpen();

    static int Width();  // in pixels; 0 without a window
    static int Height();
    // Brings what was drawn since the last time to the screen.
    static void Show();
};
