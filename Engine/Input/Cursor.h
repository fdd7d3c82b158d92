#pragma once

// The mouse cursor. A locked one is hidden and stays in the middle of the screen; the mouse then only turns the view.
class Cursor {
public:
    static bool IsLocked();
    static void SetLocked(bool locked);
    static bool IsVisible();
    static void SetVisible(bool visible);
};
