#pragma once
#include <string>
#include <vector>

// The same program once more, beside this one, without a window:
// with the same options and some more, of which later ones hold.
class Companion {
public:
    // It plays in a data folder of its own, a path below that of this
    // game. False when one still runs there, also one of an earlier game.
    static bool Start(const std::string& folder, const std::vector<std::string>& options);

    static bool Runs(const std::string& folder);  // one in that folder

    // A companion ends with the game that started it, also when that is
    // killed. After this it may go on without it, for so long at most.
    static void Outlive(unsigned seconds);
};
