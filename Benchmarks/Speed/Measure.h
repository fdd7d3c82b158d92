#pragma once
#include <functional>
#include <string>
#include <vector>

// One line of ./bench: what ours takes, what something plain of its own kind takes in the same run, and the goal, which
// is a ratio of both. So goals hold on every machine, and while others use it. Times are milliseconds of work, of all
// processors together.
// `static const Measure steps("steps of 10,000 components", [] { return Measure::AtMostTimes(3, ours, plain); });`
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

    static Result AtMostTimes(double goal, double ours, double comparison);
    // Both deeds take turns; their medians are compared.
    static Result AtMostTimes(double goal, const Deed& ours, const Deed& comparison);
    static Result Work(double goal, const Deed& ours);  // the same beside PlainWork
    // For what can't be repeated: PlainWork goes before and after. `ours` answers what counts of it.
    static Result Once(double goal, const std::function<double()>& ours);
    static double Took(const Deed& deed);

    // A picture of the scene, which goes on, beside PlainPicture;
    // and what is left of it where a graphics card fills the pixels, beside PlainWork.
    struct PictureGoals {
        double all, withoutPixels;
    };
    static Result Pictures(const PictureGoals& goals);

    // For goals that are no times: "1 MB more".
    static Result AtMost(double goal, double value, const std::string& unit);
    static Result AtLeast(double goal, double value, const std::string& unit);

    // All measures whose name holds the text. Answers whether all goals were met.
    static bool RunAll(const std::string& filter);
};
