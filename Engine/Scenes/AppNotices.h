#pragma once

// What happens to the program as a whole. A component that also derives from this is told while it is active.
class AppNotices {
public:
    virtual ~AppNotices() = default;
    virtual void OnPause(bool) {}  // hidden or minimized: before everything stops, and when it goes on
    virtual void OnFocus(bool) {}  // of the keyboard
    virtual void OnQuit() {}       // after it everything is destroyed
};

// For whoever runs the program: tells all who listen.
class App {
public:
    static void Pause(bool paused);
    static void Focus(bool focused);
    static void Quit();
};
