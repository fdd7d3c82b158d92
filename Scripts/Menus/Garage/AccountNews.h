#pragma once
#include <string>

// What the player has to know before he goes on: that another game has changed his account before all was saved here,
// that this game is a copy and he begins with an account of his own, or that his settings were damaged. It waits until
// he has seen it, also in a later run.
class AccountNews {
public:
    static bool IsThere();
    static void Show();

private:
    static std::string TellOfRefused();  // empty when all of it is there
};
