#pragma once
#include <string>

// What the player has to know of his account before he goes on: that another game has changed it before all was saved here, or that this game
// is a copy and he begins with an account of his own. It waits until he has seen it, also in a later run.
class AccountNews {
public:
    static bool IsThere();
    static void Show();

private:
    static std::string NamesOfLost();  // empty when all that was refused is there
};
