/*
 * Keeps two wishes apart, locked and visible, and hands both to SDL when one changes. Unlocking
 * thus brings back whatever visibility was last set.
 */
#include "Cursor.h"

#include <SDL.h>

#include "Engine/Time/RunState.h"

namespace {
    bool locked = false, visible = true;
    BEGINS_ANEW(locked, visible)

    void Show() {
        // Until video has begun, a change is only remembered.
        if (!SDL_WasInit(SDL_INIT_VIDEO)) return;
        SDL_SetRelativeMouseMode(SDL_bool(locked));
        SDL_ShowCursor(visible && !locked);
    }
}

bool Cursor::IsLocked() { return locked; }
void Cursor::SetLocked(bool lock) {
    if (locked == lock) return;
    locked = lock;
    Show();
}

bool Cursor::IsVisible() { return visible && !locked; }
void Cursor::SetVisible(bool show) {
    if (visible == show) return;
    visible = show;
    Show();
}
