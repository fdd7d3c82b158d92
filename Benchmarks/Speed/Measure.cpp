#include "Measure.h"

#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <ctime>
#include <vector>

#include "Engine/Time/Frame.h"
#include "Engine/Time/Time.h"

namespace {
    struct Entry {
        std::string name;
        Measure::Result (*run)();
    };
    std::vector<Entry>& Entries() {
        static std::vector<Entry> entries;
        return entries;
    }

    double Took(const Measure::Deed& deed) {
        const auto start = std::chrono::steady_clock::now();
        deed();
        return std::chrono::duration<double, std::micro>(std::chrono::steady_clock::now() - start).count();
    }
    double Median(std::vector<double>& times) {
        std::ranges::nth_element(times, times.begin() + long(times.size() / 2));
        return times[times.size() / 2];
    }
    struct Medians {
        double ours, comparison;
    };
    Medians Compare(const Measure::Deed& ours, const Measure::Deed& comparison) {
        constexpr int Rounds = 301;
        std::vector<double> mine, theirs;
        for (const Measure::Deed& warmUp : {ours, comparison}) warmUp();
        for (int i = 0; i < Rounds; i++) {
            mine.push_back(Took(ours));
            theirs.push_back(Took(comparison));
        }
        return {Median(mine), Median(theirs)};
    }

    // What one measure leaves behind, such as a window, would slow down the next.
    bool InProcessOfItsOwn(const std::function<bool()>& deed) {
        const pid_t child = fork();
        if (child == 0) {
            const bool good = deed();
            std::fflush(stdout);
            _exit(good ? 0 : 1);
        }
        int status = 1;
        waitpid(child, &status, 0);
        return WIFEXITED(status) && WEXITSTATUS(status) == 0;
    }

    std::string Number(double value) {
        char text[32];
        std::snprintf(text, sizeof text, value < 10 ? "%.2f" : "%.0f", value);
        return text;
    }
    std::string Microseconds(double time) { return Number(time) + " us"; }
}

Measure::Measure(const char* name, Result (*run)()) { Entries().push_back({name, run}); }

double Measure::MedianOf(const Deed& deed) {
    const Deed nothing = [] {};
    return Compare(deed, nothing).ours;
}

double Measure::ThreadTime() {
    timespec time;
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) * 1000 + double(time.tv_nsec) / 1e6;
}

double Measure::PicturesASecond() {
    constexpr int warmUp = 20, counted = 200;
    for (int i = 0; i < warmUp; i++) Frame::Run(1 / 60.);
    return counted * 1e6 / Took([] {
        for (int i = 0; i < counted; i++) Frame::Run(1 / 60.);
    });
}

Measure::Result Measure::Pictures(double goal) {
    const std::clock_t before = std::clock();
    const long first = Time::FrameNumber();
    Result result = AtLeast(goal, PicturesASecond(), "pictures a second");
    result.comparison = Number(double(std::clock() - before) * 1000 / CLOCKS_PER_SEC / double(Time::FrameNumber() - first)) + " ms each";
    return result;
}

Measure::Result Measure::AtMostTimes(double goal, const Deed& ours, const Deed& comparison) {
    const auto [mine, theirs] = Compare(ours, comparison);
    return {Microseconds(mine), Microseconds(theirs), Number(mine / theirs), "at most " + Number(goal) + " times", mine <= goal * theirs};
}
Measure::Result Measure::AtLeastRate(double goal, const Deed& ours, const Deed& comparison) {
    const auto [mine, theirs] = Compare(ours, comparison);
    return {Microseconds(mine), Microseconds(theirs), Number(theirs / mine), "at least " + Number(goal) + " of its rate", theirs >= goal * mine};
}
Measure::Result Measure::AtMost(double goal, double value, const std::string& unit) {
    return {Number(value) + " " + unit, "", Number(value / goal), "at most " + Number(goal) + " " + unit, value <= goal};
}
Measure::Result Measure::AtLeast(double goal, double value, const std::string& unit) {
    return {Number(value) + " " + unit, "", Number(value / goal), "at least " + Number(goal) + " " + unit, value >= goal};
}

bool Measure::RunAll(const std::string& filter) {
    constexpr const char* form = "%-58s %16s %16s %7s  %-28s %s\n";
    std::printf(form, "measure", "ours", "compared with", "ratio", "goal", "");
    std::ranges::sort(Entries(), {}, &Entry::name);
    bool allMet = true;
    for (const Entry& entry : Entries()) {
        if (entry.name.find(filter) == std::string::npos) continue;
        std::fflush(stdout);
        allMet &= InProcessOfItsOwn([&] {
            const Result result = entry.run();
            std::printf(
                form, entry.name.c_str(), result.ours.c_str(), result.comparison.c_str(), result.ratio.c_str(), result.goal.c_str(), result.met ? "met" : "MISSED");
            return result.met;
        });
    }
    return allMet;
}
