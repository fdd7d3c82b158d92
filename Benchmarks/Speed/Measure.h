#pragma once
#include <functional>
#include <string>
#include <vector>

// One line of ./bench: what ours takes, what it is compared with in the same run, and the goal.
// `static const Measure steps("frame steps of 10,000 components", [] { return Measure::AtMostTimes(3, ours, plain); });`
class Measure {
public:
    struct Result {
        std::string ours, comparison, ratio, goal;
        bool met = false;
        std::string part;          // what the line tells of the measure, if not all
        std::vector<Result> more;  // lines below it
    };
    using Deed = std::function<void()>;

    Measure(const char* name, Result (*run)());

    // Both deeds take turns; the medians of their times are compared.
    static Result AtMostTimes(double goal, const Deed& ours, const Deed& comparison);
    static Result AtLeastRate(double goal, const Deed& ours, const Deed& comparison);
    static double MedianOf(const Deed& deed);  // microseconds
    static double ThreadTime();                // milliseconds of work that this thread has done: other programs change that less than the clock's
    static double PicturesASecond();           // while the scene goes on, without a cap
    // The same, and what a picture takes of all processors: other programs change that less.
    static Result Pictures(double goal);
    // The same picture once took so many times what a plain one takes, of all processors and of the driver's thread: that is how the game's
    // former speed is known on every machine. Today it takes at most three quarters of it, and half of the driver's.
    struct Former {
        double all, driver;
    };
    static Result Pictures(double goal, const Former& former);
    // For goals that stand alone: "80 frames a second".
    static Result AtMost(double goal, double value, const std::string& unit);
    static Result AtLeast(double goal, double value, const std::string& unit);

    // All measures whose name holds the text. Answers whether all goals were met.
    static bool RunAll(const std::string& filter);
};
