#pragma once
#include <algorithm>
#include <string>

// "04:05": minutes and seconds, as clocks show what is left of a time.
inline std::string ClockText(int64_t seconds) {
    const auto two = [](int64_t number) { return (number < 10 ? "0" : "") + std::to_string(number); };
    seconds = std::max<int64_t>(0, seconds);
    return two(seconds / 60 % 60) + ":" + two(seconds % 60);
}
