/*
 * Takes the working time of the program's threads from Linux's /proc. Now makes a snapshot, and
 * LongestSince compares two of them by thread id.
 */
#include "ThreadTimes.h"

#include <unistd.h>

#include <algorithm>
#include <filesystem>
#include <fstream>

ThreadTimes ThreadTimes::Now() {
    ThreadTimes times;
    for (const auto& entry : std::filesystem::directory_iterator("/proc/self/task")) {
        // The folders are named after the thread ids. A thread that ends before its files are
        // opened keeps an empty name and a time of 0.
        Thread& thread = times._threads[std::stoi(entry.path().filename())];
        std::getline(std::ifstream(entry.path() / "comm"), thread.name);
        // The first number is the time on the processor in nanoseconds: 12,500,000 become 12.5 ms
        // below.
        std::ifstream(entry.path() / "schedstat") >> thread.time;
        thread.time /= 1e6;
    }
    return times;
}

double ThreadTimes::All() const {
    double sum = 0;
    for (const auto& [id, thread] : _threads) sum += thread.time;
    return sum;
}
double ThreadTimes::WithoutPixels() const {
    double sum = 0;
    for (const auto& [id, thread] : _threads) sum += thread.FillsPixels() ? 0 : thread.time;
    return sum;
}
double ThreadTimes::LongestSince(const ThreadTimes& before) const {
    double longest = 0;
    for (const auto& [id, thread] : _threads) {
        // On Linux the main thread's id is that of the process.
        if (id != getpid() && !thread.IsDriver()) continue;
        const auto former = before._threads.find(id);
        // A thread that is new since then counts with all its time.
        longest = std::max(longest, thread.time - (former == before._threads.end() ? 0 : former->second.time));
    }
    return longest;
}
