#pragma once
#include <map>
#include <string>

// How long each thread of the program has worked, in milliseconds. Other threads go on with a picture when the main one
// is done with it: the driver's takes the calls, and makes a program at its first use; without a graphics card others
// shade the pixels.
class ThreadTimes {
public:
    static ThreadTimes Now();

    double All() const;
    double WithoutPixels() const;
    // How long the main thread or the driver's has worked since then, whichever took longer: nothing is shown before.
    double LongestSince(const ThreadTimes& before) const;

private:
    struct Thread {
        std::string name;
        double time = 0;
        bool FillsPixels() const { return name.starts_with("llvmpipe"); }
        bool IsDriver() const { return name.find(":gl") != std::string::npos; }
    };
    std::map<int, Thread> _threads;
};
