#include "Trigger.h"

#include <algorithm>

#include "Engine/Time/Time.h"

void Trigger::Draw() {
    constexpr double moment = 0.3;
    _comes = std::max(_rests, Time::Now()) + moment;
    _isFromBefore = isHeld;
}
bool Trigger::IsFromBefore() { return _isFromBefore &= isHeld; }
void Trigger::WaitFor(float seconds) { _rests = std::max(_rests, Time::Now() + double(seconds)); }
// The part of the frame that was too much counts, or quick weapons would be the slower the fewer frames there are.
void Trigger::WaitForNext(float fireRate) {
    _rests = std::max(_rests, Time::Now() - double(Time::Delta())) + double(fireRate);
}
bool Trigger::IsResting() const { return !Time::IsReached(_rests); }
bool Trigger::MustWait() const { return IsResting() || !Time::IsReached(_comes); }

bool Trigger::IsPulled() {
    _isSpent &= isHeld;
    return isHeldForHim || (isHeld && !_isSpent);
}
