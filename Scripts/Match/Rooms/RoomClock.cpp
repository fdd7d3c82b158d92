#include "RoomClock.h"

#include "RoomValues.h"

static constexpr double lap = 4294967.296;  // seconds: 2^32 milliseconds

// The second in which the room was made may lie ahead of a slow game's clock: that is no new beginning. The rooms
// reckon in the same way, and so with the same whole seconds.
double RoomClock::Exact() {
    const double now = Relay::Clock();
    const bool hasBegunAnew = now > 0 && now + lap / 2 < double(RoomValues::GetRoomLong(CREATED));
    return hasBegunAnew ? now + std::ceil(lap) : now;
}
int64_t RoomClock::GetServerTime() { return int64_t(std::ceil(Exact())); }

int64_t RoomClock::Between(int64_t from, int64_t to) {
    constexpr auto wholeLap = int64_t(lap);
    const int64_t seconds = to - from;
    if (seconds > wholeLap / 2) return seconds - wholeLap;
    return seconds < -wholeLap / 2 ? seconds + wholeLap : seconds;
}
