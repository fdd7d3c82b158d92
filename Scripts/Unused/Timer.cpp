/*
 * Adds up scaled frame time in _running and derives _shown from it, which the formatted text
 * reads. Starting goes on from the time already counted; only ResetTimer sets it to 0, and it
 * doesn't stop a running timer.
 */
#include "Timer.h"

void Timer::StartTimer() {
    _isRunning = true;
    _isDone = false;
    _last = Time::Now();
}
void Timer::ResetTimer() {
    _isDone = false;
    _running = 0;
    _last = Time::Now();
}
void Timer::SetCallback(Ref<SceneObject> receiver) {
    _receiver = receiver;
    _isDone = false;
}

void Timer::OnFrame() {
    // _last moves on even while the timer is stopped, so the pause isn't counted later.
    const float passed = float(Time::Now() - std::exchange(_last, Time::Now()));
    if (!_isRunning) return;
    _running += passed * timeScaleFactor;
    Refresh();
    // The order matters: _isDone is set only once the countdown has passed, and from then on it
    // ends the method here, so the call happens once. SetCallback clears it for a new receiver.
    if (_countdown <= 0 || _running <= _countdown || std::exchange(_isDone, true) || !_receiver) return;
    _receiver->Call("timerDone", {}, Receiver::Optional);
}
int Timer::Refresh() {
    _shown = _countdown > 0 ? std::max(0.f, _countdown - _running) : _running;
    return int(_shown);
}

static std::string Print(int returnType, int hours, int minutes, int seconds, int hundredths) {
    const auto two = [](int part) { return (part < 10 ? "0" : "") + std::to_string(part); };
    std::string text = two(minutes) + ":" + two(seconds);
    if (returnType != 2) text += ":" + two(hundredths);
    return returnType == 1 || returnType == 2 ? text : two(hours) + ":" + text;
}
std::string Timer::GetFormattedTime(int returnType) const {
    const int seconds = int(_shown);
    // 3725.5 seconds give 1, 2, 5 and 50, printed as "01:02:05:50" in the full form.
    return Print(returnType, seconds / 3600 % 24, seconds / 60 % 60, seconds % 60, int(std::fmod(_shown * 100, 100)));
}
std::string Timer::GetClockFormattedTime(int returnType) {
    const DateTime now = DateTime::Local();
    const auto hundredths = int(now.Ticks() % TimeSpan::TicksPerSecond * 100 / TimeSpan::TicksPerSecond);
    return Print(returnType, now.Hour(), now.Minute(), now.Second(), hundredths);
}
