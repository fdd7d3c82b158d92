#pragma once
#include "Engine/Engine.h"
#include "Engine/Text/DateTime.h"

// A stopwatch, or a countdown when it is given a time, for panels that
// show it. Hours, minutes and seconds are those of the last frame.
class Timer : public Component {
public:
    float timeScaleFactor = 1;

    void StartTimer();
    void StopTimer() { _isRunning = false; }
    void ResetTimer();
    void SetCountdownTime(int seconds) { _countdown = float(seconds); }  // 0: a stopwatch
    void SetCallback(Ref<SceneObject> receiver);                         // is called "timerDone", once

    int GetTime() const { return int(_running); }  // since the start
    int GetHours() { return Refresh() / 3600; }
    int GetMinutes() { return Refresh() / 60 % 60; }
    int GetSeconds() { return Refresh() % 60; }
    // 2: "mm:ss", 1: "mm:ss:cc", anything else: "hh:mm:ss:cc"; cc are hundredths.
    std::string GetFormattedTime(int returnType) const;

    // Of the device.
    static int getClockTimeHour() { return DateTime::Local().Hour(); }
    static int getClockTimeMinute() { return DateTime::Local().Minute(); }
    static int getClockTimeSeconds() { return DateTime::Local().Second(); }
    static std::string GetClockFormattedTime(int returnType);

private:
    bool _isRunning = false, _isDone = false;
    float _countdown = 0, _running = 0, _shown = 0;  // seconds
    double _last = 0;
    Ref<SceneObject> _receiver;

    void OnFrame() override;
    int Refresh();  // the whole seconds that are shown

    DESCRIBE(Timer, (Component),
        (timeScaleFactor, StartTimer, StopTimer, ResetTimer, SetCountdownTime, SetCallback, GetTime, GetHours,
            GetMinutes, GetSeconds, GetFormattedTime, getClockTimeHour, getClockTimeMinute, getClockTimeSeconds,
            GetClockFormattedTime))
};
