/*
 * Keeps a match's time by two moments in the room's properties, measured against the server's
 * clock. The master writes them where they are not usable, and the other games wait until they
 * are. From then on each game ticks every second, until OffTime ends it.
 */
#include "RelayTimer.h"

#include "BattleController.h"
#include "RatingController.h"
#include "RoomClock.h"
#include "RoomValues.h"

static const char* const START = "StartTime";
static const char* const FINISH = "FinishTime";
static const char* const ACTIVE = "Active";
static const char* const HIDDEN = "Invis";

int64_t RelayTimer::GetTimeLeft() const {
    return RoomClock::Between(RoomClock::GetServerTime(), RoomValues::GetRoomLong(FINISH));
}
int64_t RelayTimer::GetTimePassed() const {
    return RoomClock::Between(RoomValues::GetRoomLong(START), RoomClock::GetServerTime());
}

void RelayTimer::StartTimer() {
    // Without a duration there is no clock, and a second call while one runs changes nothing.
    if (MatchDuration <= 0 || _timer.IsRunning()) return;
    BaseTimer::StartTimer();
    _timer = Start(TimerTick());
}
void RelayTimer::ResetTimer() const {
    const int64_t now = RoomClock::GetServerTime();
    Relay::SetRoomProperties({{START, now}, {FINISH, now + MatchDuration}, {ACTIVE, true}});
}

// The master starts the room's time; a match before may have left one that is over.
bool RelayTimer::IsClockRight() const {
    return RoomValues::GetRoomBool(ACTIVE) && RoomValues::GetRoomLong(START) < RoomValues::GetRoomLong(FINISH) &&
        GetTimePassed() >= 0;
}
Routine RelayTimer::TimerTick() {
    co_await Until([this] { return RoomClock::GetServerTime() > 0 && (Relay::IsMaster() || IsClockRight()); });
    if (!IsClockRight()) ResetTimer();
    // The 1 only lets the loop begin. The round that finds no time left still reports 0 and waits
    // a second before OffTime.
    for (int64_t left = 1; left > 0; co_await Seconds(1)) {
        if (!Relay::Room()) co_return;  // who has lost the others ends otherwise
        left = GetTimeLeft();
        LockRoom();
        onTimeLeft(std::max<int64_t>(0, left));
        RatingController::Instance().CheckNotRecalculateByTime(left);
    }
    OffTime();
}
void RelayTimer::LockRoom() const {
    if (!RoomValues::GetRoomBool(HIDDEN) && GetTimePassed() > BattleController::ConnectingSeconds)
        RoomValues::SetRoomBool(HIDDEN, true, true);
}
void RelayTimer::OffTime() {
    // A start equal to the finish fails IsClockRight, as does the cleared flag, so the next match
    // gets a fresh time.
    if (Relay::IsMaster() && RoomValues::GetRoomBool(ACTIVE))
        Relay::SetRoomProperties({{START, RoomValues::GetRoomLong(FINISH)}, {ACTIVE, false}});
    BaseTimer::OffTime();
}
