#pragma once
#include <functional>

// Other threads, which do what would hold up the main loop. A deed touches nothing that lives there, and hands over
// what it finds by Frame::Later or under a lock of its own.
class Helpers {
public:
    static void Do(std::function<void()> deed);       // soon, in order of arrival
    static void DoApart(std::function<void()> deed);  // at once, and for as long as it takes: it holds up no other
};
