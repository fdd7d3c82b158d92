#include "RelayTimer.h"

#include "BattleController.h"
#include "PropManager.h"
#include "RatingController.h"

static const char *const START = "StartTime", *const FINISH = "FinishTime", *const ACTIVE = "Active", *const HIDDEN = "Invis";

int64_t RelayTimer::GetServerTime() { return int64_t(std::ceil(Relay::Clock())); }
int64_t RelayTimer::GetTimeLeft() const { return PropManager::GetRoomLong(FINISH) - GetServerTime(); }
int64_t RelayTimer::GetTimePassed() const { return GetServerTime() - PropManager::GetRoomLong(START); }

void RelayTimer::StartTimer() {
    if (MatchDuration <= 0 || _timer.IsRunning()) return;
    BaseTimer::StartTimer();
    _timer = Start(TimerTick());
}
void RelayTimer::ResetTimer() const {
    const int64_t now = GetServerTime();
    Relay::SetRoomProperties({{START, now}, {FINISH, now + MatchDuration}, {ACTIVE, true}});
}

// The master starts the room's time; a match before may have left one that is over.
bool RelayTimer::IsClockRight() {
    const int64_t start = PropManager::GetRoomLong(START);
    return PropManager::GetRoomBool(ACTIVE) && start < PropManager::GetRoomLong(FINISH) && start <= GetServerTime();
}
Routine RelayTimer::TimerTick() {
    co_await Until([] { return GetServerTime() > 0 && (Relay::IsMaster() || IsClockRight()); });
    if (!IsClockRight()) ResetTimer();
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
    if (!PropManager::GetRoomBool(HIDDEN) && GetTimePassed() > BattleController::ConnectingSeconds) PropManager::SetRoomBool(HIDDEN, true, true);
}
void RelayTimer::OffTime() {
    if (Relay::IsMaster() && PropManager::GetRoomBool(ACTIVE)) Relay::SetRoomProperties({{START, PropManager::GetRoomLong(FINISH)}, {ACTIVE, false}});
    BaseTimer::OffTime();
}
