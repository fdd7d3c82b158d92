/*
 * Keeps the list of measures, times deeds and prints how they compare with their goals.
 * Constructors of static Measures fill the list before RunAll sorts it and runs each chosen entry
 * in a child process. The child prints its own lines and tells the parent by its exit code whether
 * the goals were met. Work, Once and Pictures choose the comparison and the way of repeating, and
 * all end in the AtMostTimes that takes numbers.
 */
#include "Measure.h"

#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <ctime>
#include <limits>

#include "Engine/Program/Window.h"
#include "Engine/Time/Frame.h"
#include "PlainPicture.h"
#include "PlainWork.h"
#include "ThreadTimes.h"

namespace {
    struct Entry {
        std::string name;
        Measure::Result (*run)();
    };
    std::vector<Entry>& Entries() {
        // Made at the first call, because the constructors of Measures in several files use it in
        // no fixed order and need it to exist.
        static std::vector<Entry> entries;
        return entries;
    }

    double Median(std::vector<double>& times) {
        // Puts only the middle value in its place, and so changes the order of the list, which
        // must not be empty. Of 100 times it takes the 51st smallest.
        std::ranges::nth_element(times, times.begin() + long(times.size() / 2));
        return times[times.size() / 2];
    }

    // What one measure leaves behind, such as a window, would slow down the next.
    bool InProcessOfItsOwn(const std::function<bool()>& deed) {
        const pid_t child = fork();
        if (child == 0) {
            const bool good = deed();
            // _exit doesn't flush, so the printed lines would be lost without this.
            std::fflush(stdout);
            _exit(good ? 0 : 1);
        }
        // This value stays if waiting fails, and doesn't read as a normal exit. So a failed fork
        // counts as a missed goal, as does a child that crashes.
        int status = 1;
        waitpid(child, &status, 0);
        return WIFEXITED(status) && WEXITSTATUS(status) == 0;
    }

    std::string Number(double value) {
        char text[32];
        // 0.12345 becomes "0.123" and 1234.6 becomes "1235".
        std::snprintf(text, sizeof text, value < 100 ? "%.3g" : "%.0f", value);
        return text;
    }
    constexpr const char* Form = "%-62s %12s %13s %7s  %-20s %s\n";
}

Measure::Measure(const char* name, Result (*run)()) { Entries().push_back({name, run}); }

double Measure::Took(const Deed& deed) {
    const auto now = [] {
        timespec time;
        // Processor time of all threads of the process: sleeping costs nothing, and two busy
        // threads count double.
        clock_gettime(CLOCK_PROCESS_CPUTIME_ID, &time);
        return double(time.tv_sec) * 1000 + double(time.tv_nsec) / 1e6;
    };
    const double before = now();
    deed();
    return now() - before;
}

Measure::Result Measure::AtMostTimes(double goal, double ours, double comparison) {
    const std::string wanted = "at most " + Number(goal) + " times", ratio = Number(ours / comparison);
    // The goal is checked by multiplying, not by the rounded ratio. With a goal of 3.4, 5 ms
    // against 2 ms print 2.5 and are met, as 5 <= 6.8.
    return {Number(ours) + " ms", Number(comparison) + " ms", ratio, wanted, ours <= goal * comparison};
}
Measure::Result Measure::AtMostTimes(double goal, const Deed& ours, const Deed& comparison) {
    constexpr size_t least = 31, most = 301;
    constexpr double enough = 2000;
    std::vector<double> mine, theirs;
    for (const Deed& warmUp : {ours, comparison}) warmUp();
    // Only the time of ours ends the loop. A deed of 10 ms runs 200 times, one of 1 ms 301 times,
    // and one of 100 ms 31 times although 2 seconds are long over.
    for (double all = 0; mine.size() < least || (mine.size() < most && all < enough); all += mine.back()) {
        mine.push_back(Took(ours));
        theirs.push_back(Took(comparison));
    }
    return AtMostTimes(goal, Median(mine), Median(theirs));
}

Measure::Result Measure::Work(double goal, const Deed& ours) {
    PlainWork work;
    return AtMostTimes(goal, ours, [&] { work.Do(); });
}
Measure::Result Measure::Once(double goal, const std::function<double()>& ours) {
    PlainWork work;
    std::vector<double> theirs;
    const auto compare = [&] {
        for (int i = 0; i < 50; i++) theirs.push_back(Took([&] { work.Do(); }));
    };
    // 50 times before and 50 after, so a machine that gets slower or faster meanwhile affects the
    // median from both sides.
    compare();
    const double mine = ours();
    compare();
    return AtMostTimes(goal, mine, Median(theirs));
}

Measure::Result Measure::Pictures(const PictureGoals& goals) {
    constexpr int warmUp = 20, rounds = 12, counted = 10;
    const auto run = [](int many) {
        // Each frame has a picture, however soon it comes.
        Window::LimitPictures(std::numeric_limits<double>::infinity());
        for (int i = 0; i < many; i++) Frame::Run(1 / 60.);
    };
    double all = 0, withoutPixels = 0, plainPicture = 0, plainWork = 0;  // of all rounds
    run(warmUp);
    PlainPicture picture;
    picture.Draw(warmUp);
    PlainWork work;
    for (int i = 0; i < rounds; i++) {
        const ThreadTimes before = ThreadTimes::Now();
        run(counted);
        // Comes before the second reading, so that pictures still being drawn are finished within
        // the time of ours.
        PlainPicture::Complete();
        const ThreadTimes after = ThreadTimes::Now();
        all += after.All() - before.All();
        withoutPixels += after.WithoutPixels() - before.WithoutPixels();
        plainPicture += Took([&] { picture.Draw(counted); });
        plainWork += Took([&] {
            for (int k = 0; k < counted; k++) work.Do();
        });
    }
    // Sums over 12 rounds of 10 become times of one picture. The plain sides also ran 10 in each
    // round, so the same divisor, 120, fits them all.
    constexpr int pictures = rounds * counted;
    Result result = AtMostTimes(goals.all, all / pictures, plainPicture / pictures);
    result.more = {AtMostTimes(goals.withoutPixels, withoutPixels / pictures, plainWork / pictures)};
    result.more[0].part = "without the pixels";
    return result;
}

Measure::Result Measure::AtMost(double goal, double value, const std::string& unit) {
    const std::string wanted = "at most " + Number(goal) + " " + unit;
    return {Number(value) + " " + unit, "", Number(value / goal), wanted, value <= goal};
}
Measure::Result Measure::AtLeast(double goal, double value, const std::string& unit) {
    const std::string wanted = "at least " + Number(goal) + " " + unit;
    return {Number(value) + " " + unit, "", Number(value / goal), wanted, value >= goal};
}

static bool Print(const std::string& name, const Measure::Result& result) {
    std::printf(Form, name.c_str(), result.ours.c_str(), result.comparison.c_str(), result.ratio.c_str(),
        result.goal.c_str(), result.met ? "met" : "MISSED");
    bool met = result.met;
    // Parts are printed even if the line above missed its goal, and one missed part makes the
    // whole missed.
    for (const Measure::Result& part : result.more) met &= Print("  " + part.part, part);
    return met;
}

bool Measure::RunAll(const std::string& filter) {
    std::printf(Form, "measure", "ours", "compared with", "ratio", "goal", "");
    // Sorted by name, as the order in which files register their measures isn't fixed.
    std::ranges::sort(Entries(), {}, &Entry::name);
    bool allMet = true;
    for (const Entry& entry : Entries()) {
        // An empty filter is found in every name, so all measures run.
        if (entry.name.find(filter) == std::string::npos) continue;
        // A child gets a copy of the output buffer; what is still in it would be printed twice.
        std::fflush(stdout);
        allMet &= InProcessOfItsOwn([&] { return Print(entry.name, entry.run()); });
    }
    return allMet;
}
