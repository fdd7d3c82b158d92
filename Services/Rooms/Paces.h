#pragma once
#include <algorithm>
#include <map>

// How often somebody has done each thing lately. Over a bad line much arrives at once, so what he may do in ten seconds may come together.
class Paces {
public:
    // Whether he may do it once more. Each thing has its own number somewhere, and is known by that.
    bool Allow(const double& eachSecond, double now) {
        double& free = _free[&eachSecond];
        const double then = std::max(free, now) + 1 / eachSecond;
        if (then > now + together) return false;
        free = then;
        return true;
    }
    bool AreForgotten(double now) const {
        return std::ranges::all_of(_free, [now](const auto& entry) { return entry.second < now; });
    }

private:
    static constexpr double together = 10;  // seconds
    std::map<const double*, double> _free;  // when all that he has done will be long ago
};
