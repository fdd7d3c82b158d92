/*
 * Compares two clocks in each frame's input stage, of which one goes on during sleep, and tells
 * onWake by how much their difference has grown.
 */
#include "MachineSleep.h"

#include <ctime>
#include <utility>

#include "Engine/Time/Frame.h"

static double Seconds(clockid_t clock) {
    timespec time{};
    clock_gettime(clock, &time);
    return double(time.tv_sec) + 1e-9 * double(time.tv_nsec);
}

static const Frame::Work listen(Stage::Input, [] {
    constexpr double shortest = 1;
    const double asleep = Seconds(CLOCK_BOOTTIME) - Seconds(CLOCK_MONOTONIC);  // since the machine was started
    static double known = asleep;
    // Known stays as it is here, so short sleeps add up: two of 0.6 seconds are told as 1.2.
    if (asleep - known < shortest) return;
    MachineSleep::onWake(asleep - std::exchange(known, asleep));
});
