#pragma once
#include <string>

class Component;

// Operations that are called by name after some game time, at the earliest in the next frame.
// They fire on inactive objects too, and never on destroyed ones.
class DelayedCalls {
public:
    static void Add(Component& target, const std::string& operation, float seconds);
    static void Cancel(Component& target, const std::string& operation);
    static void RunDue();
};
