#pragma once
#include <string>
#include <vector>

// The running game: its main loop and its end.
class Program {
public:
    // All of it, from the options to the exit code. Content lies in these folders.
    static int Main(
        const std::vector<std::string>& arguments, const std::string& title, const std::vector<std::string>& content);

    // Ends the game after this frame.
    static void Quit(int exitCode = 0);
    static bool IsQuitting();
    static const std::vector<std::string>& Arguments();  // that it was started with
    // How many times faster than life it shall run; on a busy machine it is slower.
    static double Speed();

    // While it is paused no frame runs. Components hear of both through AppNotices.
    static void SetPaused(bool paused);
    static void SetFocused(bool focused);
    static bool IsFocused();  // a driven game needs no window in front

    // Frames a second at most: 30 or 60.
    static int FrameCap();
    static void SetFrameCap(int framesPerSecond);
};
