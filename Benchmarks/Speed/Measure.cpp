#include "Measure.h"

#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <limits>

#include "Engine/Program/Window.h"
#include "Engine/Time/Frame.h"
#include "PlainPicture.h"
#include "ThreadTimes.h"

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
    constexpr const char* Form = "%-58s %16s %16s %7s  %-28s %s\n";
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

// Each frame has a picture, however soon it comes.
static void RunPictures(int many) {
    Window::LimitPictures(std::numeric_limits<double>::infinity());
    for (int i = 0; i < many; i++) Frame::Run(1 / 60.);
}
static constexpr int WarmUp = 20;

double Measure::PicturesASecond() {
    constexpr int counted = 200;
    RunPictures(WarmUp);
    return counted * 1e6 / Took([] { RunPictures(counted); });
}

Measure::Result Measure::Pictures(double goal) {
    constexpr int counted = 200;
    RunPictures(WarmUp);
    const double before = ThreadTimes::Now().All();
    Result result = AtLeast(goal, counted * 1e6 / Took([] { RunPictures(counted); }), "pictures a second");
    result.comparison = Number((ThreadTimes::Now().All() - before) / counted) + " ms each";
    return result;
}

Measure::Result Measure::Pictures(double goal, const Former& former) {
    constexpr int rounds = 10, counted = 40;
    struct {
        double all = 0, driver = 0, took = 0;  // milliseconds of a picture
        void Add(const Deed& draw) {
            const ThreadTimes before = ThreadTimes::Now();
            took += Took([&] { draw(), PlainPicture::Complete(); }) / 1000 / rounds / counted;
            const ThreadTimes after = ThreadTimes::Now();
            all += (after.All() - before.All()) / rounds / counted;
            driver += (after.OfDriver() - before.OfDriver()) / rounds / counted;
        }
    } ours, plain;
    RunPictures(WarmUp);
    PlainPicture picture;
    picture.Draw(WarmUp);
    for (int i = 0; i < rounds; i++) {
        ours.Add([] { RunPictures(counted); });
        plain.Add([&] { picture.Draw(counted); });
    }
    const auto share = [](const char* part, double most, double mine, double once) {
        return Result{Number(mine) + " ms", Number(once) + " ms once", Number(mine / once), "at most " + Number(most) + " times", mine <= most * once, part};
    };
    Result result = AtLeast(goal, 1000 / ours.took, "pictures a second");
    result.more = {share("a picture, all processors", 0.75, ours.all, former.all * plain.all),
        share("a picture, the driver's thread", 0.5, ours.driver, former.driver * plain.driver)};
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

static bool Print(const std::string& name, const Measure::Result& result) {
    std::printf(Form, name.c_str(), result.ours.c_str(), result.comparison.c_str(), result.ratio.c_str(), result.goal.c_str(), result.met ? "met" : "MISSED");
    bool met = result.met;
    for (const Measure::Result& part : result.more) met &= Print("  " + part.part, part);
    return met;
}

bool Measure::RunAll(const std::string& filter) {
    std::printf(Form, "measure", "ours", "compared with", "ratio", "goal", "");
    std::ranges::sort(Entries(), {}, &Entry::name);
    bool allMet = true;
    for (const Entry& entry : Entries()) {
        if (entry.name.find(filter) == std::string::npos) continue;
        std::fflush(stdout);
        allMet &= InProcessOfItsOwn([&] { return Print(entry.name, entry.run()); });
    }
    return allMet;
}
