#pragma once

// The mouse cursor. A locked one is hidden and stands still; the mouse then only turns the view.
class Cursor {
public:
    static bool IsLocked();
    static void SetLocked(bool locked);
    static bool IsVisible();
    static void SetVisible(bool visible);
};
