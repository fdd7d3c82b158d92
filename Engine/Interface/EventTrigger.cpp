/*
 * Passes touches on to its action lists while it is active.
 */
#include "EventTrigger.h"

void EventTrigger::OnPress(bool pressed) {
    if (!IsActive()) return;
    if (pressed) onPress();
    else onRelease();
}
void EventTrigger::OnClick() {
    if (IsActive()) onClick();
}
