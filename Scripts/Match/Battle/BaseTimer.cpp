/*
 * Takes the match's length from the configuration by the mode's number, counts it down offline,
 * and at zero has the match on the same object end itself.
 */
#include "BaseTimer.h"

#include "BaseMatchController.h"
#include "ConfigurationValues.h"
#include "ModeController.h"
#include "RatingController.h"

void BaseTimer::StartNewMatch() {
    const std::string key = "TimeMatch" + std::to_string(ModeController::ModeGame());
    MatchDuration = ConfigurationValues::GetConfigIntByPlatform(key);
    if (MatchDuration <= 0) Log::Error("The match has no end: the configuration lacks " + key);
}
void BaseTimer::StopTimer() {
    IsActive = false;
    StopAll();
}
void BaseTimer::OffTime() {
    IsActive = false;
    RatingController::Instance().CheckNotRecalculateByTime(0);
    if (const Ref<BaseMatchController> match = Object()->Get<BaseMatchController>()) match->ForceCompleteMatch();
}

void OfflineTimer::StartNewMatch() {
    BaseTimer::StartNewMatch();
    _timeLeft = MatchDuration;
    if (_timeLeft > 0) Start(Timer());
}
Routine OfflineTimer::Timer() {
    // Tells the first value at once: from 3 come 2, 1 and 0, a second apart, and OffTime follows
    // one second after the 0.
    for (StartTimer(); _timeLeft > 0; co_await Seconds(1)) onTimeLeft(--_timeLeft);
    OffTime();
}
