#pragma once
#include <cstdint>

// The time that all in a room share, in seconds. The clock of the rooms begins anew after 2^32 milliseconds, perhaps in
// the middle of a match: whoever asks here needn't think of that.
class RoomClock {
public:
    // Of the room: when it was made. Once it says so, its time goes on growing.
    static constexpr const char* CREATED = "RoomCreateTime";

    static double Exact();           // 0 until it is known
    static int64_t GetServerTime();  // the same in whole ones that have begun
    // From one moment of a match to another, also in a room that doesn't say when it was made.
    static int64_t Between(int64_t from, int64_t to);
};
