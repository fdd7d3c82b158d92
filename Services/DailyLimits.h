#pragma once
#include <algorithm>
#include <chrono>
#include <map>
#include <mutex>
#include <string>

// What may happen only so often in a day, such as new accounts from one address. Whoever has done it all at once may do
// it again bit by bit, and everybody anew when the services begin anew.
class DailyLimits {
public:
    // Whether it may happen once more. Times are in seconds.
    bool Allow(const std::string& deed, int mostInADay, double now = Now()) {
        constexpr double day = 24 * 60 * 60;
        const std::lock_guard guard(_lock);
        std::erase_if(_free, [now](const auto& entry) { return entry.second <= now; });
        const auto known = _free.find(deed);
        const double then = (known == _free.end() ? now : known->second) + day / mostInADay;
        if (then > now + day + 1) return false;
        _free[deed] = then;
        return true;
    }

private:
    static double Now() {
        return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
    }

    std::mutex _lock;
    std::map<std::string, double> _free;  // when all that was done will be forgotten
};
