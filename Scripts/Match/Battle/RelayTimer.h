#pragma once
#include "BaseTimer.h"

// The time of a match with others. It stands in the properties of the room, so that all games show the same, and who
// comes later joins in. When a newcomer could no longer catch up, the room closes to them.
class RelayTimer : public BaseTimer {
public:
    int64_t GetTimeLeft() const override;
    int64_t GetTimePassed() const;
    bool IsMostOfTimeInMatch() const { return MatchDuration / 2 < GetTimeLeft(); }  // more than half is left
    void StartTimer() override;

private:
    Routine _timer;

    Routine TimerTick();
    void ResetTimer() const;
    bool IsClockRight() const;
    void LockRoom() const;
    void OffTime() override;

    DESCRIBE(RelayTimer, (BaseTimer), (GetTimePassed, IsMostOfTimeInMatch))
};
