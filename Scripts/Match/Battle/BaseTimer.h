#pragma once
#include "Engine/Engine.h"

// The time that a match has. It tells once a second what is left of it, and ends the match when nothing is. The battle
// royale, whose time has phases, has BattleRoyaleTimer.
class BaseTimer : public Component {
public:
    static inline HandlerList<int64_t> onTimeLeft;  // seconds

    bool IsActive = false;  // it counts
    int MatchDuration = 0;  // seconds, as the configuration has it for the mode

    virtual int64_t GetTimeLeft() const = 0;
    virtual void StartNewMatch();
    virtual void StartTimer() { IsActive = true; }
    void StopTimer();

protected:
    virtual void OffTime();  // it is over

private:
    DESCRIBE(BaseTimer, (Component), (IsActive, MatchDuration, GetTimeLeft, StartTimer, StopTimer))
};

// Where nobody else plays.
class OfflineTimer : public BaseTimer {
public:
    int64_t GetTimeLeft() const override { return _timeLeft; }
    void StartNewMatch() override;

private:
    int64_t _timeLeft = 0;
    Routine Timer();

    DESCRIBE(OfflineTimer, (BaseTimer), ())
};
