#include "Trigger.h"

#include <algorithm>

#include "Engine/Time/Time.h"

void Trigger::Hold(bool isPressed, bool isHeard) {
    _isPressed = isPressed;
    isHeld = isPressed && isHeard;
    if (!isPressed) _isSpent = _isFromBefore = false;
}

void Trigger::Draw() {
    constexpr double moment = 0.3;
    _comes = std::max(_rests, Time::Now()) + moment;
    _isFromBefore = _isPressed;
}
bool Trigger::IsFromBefore() const { return _isFromBefore; }
void Trigger::WaitFor(float seconds) { _rests = std::max(_rests, Time::Now() + double(seconds)); }
// The part of the frame that was too much counts, or quick weapons would be the slower the fewer frames there are.
void Trigger::WaitForNext(float fireRate) {
    _rests = std::max(_rests, Time::Now() - double(Time::Delta())) + double(fireRate);
}
bool Trigger::IsResting() const { return !Time::IsReached(_rests); }
bool Trigger::IsComingUp() const { return !Time::IsReached(_comes); }
bool Trigger::MustWait() const { return IsResting() || IsComingUp(); }

void Trigger::Spend() { _isSpent = _isPressed; }
bool Trigger::IsPulled() const { return isHeldForHim || (isHeld && !_isSpent); }
