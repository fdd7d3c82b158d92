/*
 * Asks the X server itself, through Xlib and beside SDL, whether full screen windows are on offer,
 * and replaces the error handler that would end the program. The question goes over a connection
 * of its own, closed on return; the handler holds for the whole process.
 */
#include "Desktop.h"

#include <SDL.h>
#include <X11/Xatom.h>
#include <X11/Xlib.h>

#include <algorithm>
#include <memory>
#include <string>
#include <string_view>

#include "Engine/Log/Log.h"

bool Desktop::FillsScreens() {
    if (SDL_GetCurrentVideoDriver() != std::string_view("x11")) return true;
    const std::unique_ptr<Display, int (*)(Display*)> display(
        XOpenDisplay(nullptr), [](Display* one) { return one ? XCloseDisplay(one) : 0; });
    if (!display) return false;
    const Atom fills = XInternAtom(display.get(), "_NET_WM_STATE_FULLSCREEN", False);
    const Atom all = XInternAtom(display.get(), "_NET_SUPPORTED", False);
    Atom kind = 0;
    int bits = 0;
    unsigned long count = 0, rest = 0;
    unsigned char* atoms = nullptr;
    constexpr long most = 1000;
    XGetWindowProperty(display.get(), DefaultRootWindow(display.get()), all, 0, most, False, XA_ATOM, &kind, &bits,
        &count, &rest, &atoms);
    const std::unique_ptr<unsigned char, int (*)(void*)> answer(atoms, &XFree);
    const Atom* const first = reinterpret_cast<const Atom*>(atoms);
    // Xlib hands over items of 32 bits as longs, the size of an Atom, so the list may be read as
    // atoms once bits is 32. Without the property atoms stays null, which counts as no.
    return atoms && bits == 32 && std::count(first, first + count, fills) > 0;
}

void Desktop::BearRefusals() {
    XSetErrorHandler([](Display* display, XErrorEvent* error) {
        char reason[200];
        XGetErrorText(display, error->error_code, reason, sizeof reason);
        Log::Information("The display refuses request " + std::to_string(error->request_code) + ": " + reason);
        return 0;
    });
}
