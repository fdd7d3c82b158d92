#pragma once
#include <functional>
#include <string>

class Texture;

// The window that the game is seen in. Tests have none, and all but the picture goes on.
class Window {
public:
    // Also makes an OpenGL context and leaves it current on this thread.
    static void Open(const std::string& title, int width, int height);
    static bool IsOpen();

    static int Width();  // in pixels; without a window as if there were one of 1280 x 720
    static int Height();
    static void SetSize(int width, int height);
    // Where it reaches beyond what the desktop leaves of the screen it gets smaller, with its frame.
    static void FitScreen();
    // Where the desktop refuses, the window stays as it was.
    static void SetFull(bool full);
    // As large as the player has made it, also while it fills the screen.
    static std::pair<int, int> OwnSize();
    // False while game time runs faster than anyone can watch: that frame needs no picture.
    static bool IsPictureDue();
    static void LimitPictures(double perSecond);
    // Call when a picture is complete. Other threads may still be
    // drawing it, and go on while the next frame is worked out.
    static void Finish();
    // Brings the finished picture to the screen, unless it is there.
    // Call before the next one is begun, and before the program rests.
    static void Show();
    // Hands over the next picture that is finished.
    static void Catch(std::function<void(const Texture&)> receiver);

    // Hands on what the player and the desktop did since the last call.
    static void TakeEvents();
};
