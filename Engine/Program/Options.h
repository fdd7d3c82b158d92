#pragma once
#include <string>
#include <vector>

// What the program is told when it starts.
struct Options {
    std::string data = "Data";  // where it keeps its files
    std::string scene;          // the first one of the build's list, unless named
    std::string drive;          // a file with steps for the driver, or "-" for standard input
    std::string log;            // game.log in that folder, unless named
    int width = 0, height = 0;  // of the window; 0: as the player has left it
    double speed = 1;           // game time to real time
    bool phone = false;
    bool unseen = false;  // without a window and sound, with fewer frames

    // Changes the settings that the arguments name, too. Fails with
    // BadValue when an option is unknown or its value does not fit.
    static Options Read(const std::vector<std::string>& arguments);
    static std::vector<std::string> Names();  // Docs/options.txt has a line for each
};
