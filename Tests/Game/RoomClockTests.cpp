#include "RoomClock.h"

#include <gtest/gtest.h>

TEST(RoomClockTests, CountsTheSecondsOfAMatchInWhichItBeginsAnew) {
    struct Case {
        int64_t from, to, seconds;
    };
    for (const auto& [from, to, seconds] : {
             Case{100, 130, 30}, Case{4294960, 5, 12},
             Case{5, 4294960, -12},  // a slow game hears of a match that has just begun
         })
        EXPECT_EQ(RoomClock::Between(from, to), seconds) << from;
}
