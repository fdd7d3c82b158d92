#pragma once
#include <map>
#include <string>

// How long each thread of the program has worked, in milliseconds. Other threads go on with a picture when the main one is done with it: the
// driver's takes the calls, and makes a program at its first use; without a graphics card others shade the pixels.
class ThreadTimes {
public:
    static ThreadTimes Now();

    double All() const;
    double OfDriver() const;
    // The longest that one of those that draw has worked since then; helpers may take as long as they like.
    double LongestSince(const ThreadTimes& before) const;

private:
    struct Thread {
        std::string name;
        double time = 0;
        bool IsDriver() const { return name.find(":gl") != std::string::npos; }
        bool Draws() const { return IsDriver() || name.starts_with("llvmpipe"); }
    };
    std::map<int, Thread> _threads;
};
