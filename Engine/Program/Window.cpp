/*
 * Holds the one SDL window with its OpenGL context, and the state around them: its size in pixels,
 * its place while not full, and the picture under way. A picture goes through two steps: Finish
 * marks it as waiting and sends off its drawing commands, and Show swaps it onto the screen when
 * the main loop has time. Catch leaves a receiver, which gets the pixels of the next finished
 * picture.
 */
#include "Window.h"

#include <SDL.h>
#include <SDL_opengl.h>

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <stdexcept>
#include <string>
#include <utility>

#include "Desktop.h"
#include "Engine/Drawing/TextureData.h"
#include "Engine/Log/Log.h"

namespace {
    SDL_Window* window = nullptr;
    SDL_GLContext context = nullptr;
    // Asked for thousands of times in a frame, while the window's library looks it up each time.
    int size[] = {1280, 720};
    bool isFull = false;
    SDL_Rect own{};                                // its place as a window
    std::function<void(const Texture&)> receiver;  // of the next picture

    using Clock = std::chrono::steady_clock;
    Clock::time_point lastFinished;
    bool isWaiting = false;  // a finished picture, to be shown
    std::chrono::duration<double> shortest{0};
}

// The player and the desktop change it too.
static int FollowSize(void*, SDL_Event* event) {
    // A watch is called as the event arises, before anyone takes it from the queue, so size is
    // right early. This event comes for changes by the program as well as by the player.
    if (event->type == SDL_WINDOWEVENT && event->window.event == SDL_WINDOWEVENT_SIZE_CHANGED)
        SDL_GL_GetDrawableSize(window, &size[0], &size[1]);
    return 0;
}

// Most troubles with pictures hang on it.
static std::string NameOfDriver() {
    // Looked up at run time, which needs a current context; Open asks after making one.
    const auto ask = decltype(&glGetString)(SDL_GL_GetProcAddress("glGetString"));
    const auto tell = [ask](GLenum what) { return std::string(reinterpret_cast<const char*>(ask(what))); };
    return tell(GL_RENDERER) + ", OpenGL " + tell(GL_VERSION);
}

static std::string NameOfDisplay() {
    for (const char* const variable : {"DISPLAY", "WAYLAND_DISPLAY"})
        if (const char* const name = std::getenv(variable)) return std::string("the display ") + name;
    return "a display";
}

void Window::Open(const std::string& title, int width, int height) {
    // Without a graphics card, vertices are worked out on a thread
    // of their own. Must be said before the context is made.
    setenv("mesa_glthread", "true", 0);
    // The 0 leaves a value alone that the player has set in his environment.
    setenv("MESA_DEBUG", "silent", 0);  // or it remarks on that
    SDL_SetMainReady();
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");  // fingers come as fingers
    // Without a display it would go on in a picture that nobody sees.
    SDL_SetHint(SDL_HINT_VIDEODRIVER, std::getenv("WAYLAND_DISPLAY") ? "x11,wayland" : "x11");
    if (SDL_Init(SDL_INIT_VIDEO))
        throw std::runtime_error(NameOfDisplay() +
            " can't be reached. Start it from a terminal on that display, as the user who is signed in there");
    // After SDL_Init, so that this handler replaces any that was set during it.
    Desktop::BearRefusals();
    // SDL reads these when it creates the window, so they have to come first.
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_CORE);
    window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
        SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE);
    if (window) context = SDL_GL_CreateContext(window);
    // Without a window the context stays null, too, so one test covers both failures.
    if (!context) throw std::runtime_error(std::string("this display can't draw with OpenGL 3.3: ") + SDL_GetError());
    Log::Information("It draws with " + NameOfDriver());
    SDL_GL_SetSwapInterval(0);  // the main loop keeps the pace
    SDL_GL_GetDrawableSize(window, &size[0], &size[1]);
    SDL_AddEventWatch(&FollowSize, nullptr);
}

bool Window::IsOpen() { return window; }

int Window::Width() { return size[0]; }
int Window::Height() { return size[1]; }

void Window::SetSize(int width, int height) {
    if (window) SDL_SetWindowSize(window, width, height);
}

void Window::FitScreen() {
    SDL_Rect room{};
    int above = 0, left = 0, below = 0, right = 0, width = 0, height = 0;
    if (!window || SDL_GetDisplayUsableBounds(SDL_GetWindowDisplayIndex(window), &room)) return;
    SDL_PumpEvents();  // the desktop tells of the frame
    SDL_GetWindowBordersSize(window, &above, &left, &below, &right);
    SDL_GetWindowSize(window, &width, &height);
    // A usable area of 1920x1040 with borders of 1, and 30 above, leaves 1918x1009 for the inside.
    const int widest = room.w - left - right, highest = room.h - above - below;
    if (width <= widest && height <= highest) return;
    width = std::min(width, widest);
    height = std::min(height, highest);
    SDL_SetWindowSize(window, width, height);
    // SDL places the inside of a window, not its frame, hence the borders are added. In that area,
    // starting at 0, a window of 1280x1200 becomes 1280x1009 and goes to 320, 30, as (1918 - 1280)
    // / 2 is 319.
    SDL_SetWindowPosition(window, room.x + left + (widest - width) / 2, room.y + above + (highest - height) / 2);
}

static void Remember() {
    // Full or maximized, the window has a size that isn't its own; the one known before is kept.
    if (isFull || SDL_GetWindowFlags(window) & SDL_WINDOW_MAXIMIZED) return;
    SDL_GetWindowPosition(window, &own.x, &own.y);
    SDL_GetWindowSize(window, &own.w, &own.h);
}
std::pair<int, int> Window::OwnSize() {
    Remember();
    return std::pair(own.w, own.h);
}

void Window::SetFull(bool full) {
    if (!window || full == isFull) return;
    // Has to come before the change, while isFull still tells the old state. On the way back it
    // therefore does nothing, and own still has the place to return to.
    Remember();
    if (Desktop::FillsScreens()) {
        // On failure isFull stays as it was, so the same wish can be tried again.
        if (SDL_SetWindowFullscreen(window, full ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0))
            return Log::Warning(std::string("The window stays as it is: ") + SDL_GetError());
    } else {  // nobody else places windows here
        SDL_Rect place = own;
        // Own itself isn't touched, since it is needed to come back.
        if (full) SDL_GetDisplayBounds(SDL_GetWindowDisplayIndex(window), &place);
        SDL_SetWindowPosition(window, place.x, place.y);
        SDL_SetWindowSize(window, place.w, place.h);
    }
    isFull = full;
}

static Texture ReadPicture() {
    Texture picture(Window::Width(), Window::Height());
    std::vector<Texel>& texels = picture.Data()->Texels();
    const auto read = decltype(&glReadPixels)(SDL_GL_GetProcAddress("glReadPixels"));
    // Read before the swap, after which OpenGL no longer promises what the back buffer holds. Its
    // rows come from the bottom up.
    read(0, 0, picture.Width(), picture.Height(), GL_RGBA, GL_UNSIGNED_BYTE, texels.data());
    // Drawing leaves any alpha behind, which would make the picture partly see-through.
    for (Texel& texel : texels) texel.a = 255;
    return picture;
}

// A receiver doesn't wait for the limit. LimitPictures(10) makes shortest 0.1 seconds; at the
// initial 0 a picture is due at once.
bool Window::IsPictureDue() { return window && (receiver || Clock::now() - lastFinished >= shortest); }
void Window::LimitPictures(double perSecond) { shortest = std::chrono::duration<double>(1 / perSecond); }

void Window::Finish() {
    lastFinished = Clock::now();
    isWaiting = true;
    // The receiver is taken out before it is called, so it gets one picture and may itself call
    // Catch for another.
    if (receiver) std::exchange(receiver, nullptr)(ReadPicture());
    static const auto flush = decltype(&glFlush)(SDL_GL_GetProcAddress("glFlush"));
    // Gets the commands going without waiting for them, so that drawing proceeds while the main
    // loop sleeps.
    flush();
}

void Window::Show() {
    // Swaps once for each finished picture at most. When the main loop is late it skips this call,
    // and the next picture takes the place of the one that waited.
    if (std::exchange(isWaiting, false)) SDL_GL_SwapWindow(window);
}

void Window::Catch(std::function<void(const Texture&)> newReceiver) { receiver = std::move(newReceiver); }
