/*
 * Compares where and when a finger was pressed with where and when it is released, and calls at
 * most one of the lists for it.
 */
#include "TS_SwipeDetector.h"

#include "Events.h"

void TS_SwipeDetector::OnPress(bool pressed) {
    constexpr float still = 10;  // pixels
    const Vector2 place = Touches::Current().position;
    if (pressed) {
        fingerStartTime = Time::Real();
        fingerStartPos = place;
        return;
    }
    if (Time::Real() - fingerStartTime >= maxSwipeTime || Touches::Current().phase == TouchPhase::Canceled) return;
    const Vector2 way = place - fingerStartPos;
    if (way.Length() < still) return OnTap();
    // With the default of 50 a way of 30 pixels is neither a tap nor a swipe.
    if (way.Length() <= minSwipeDist) return;
    // The longer axis decides: (60, -40) is a swipe to the right. Equal ones count as upright.
    if (std::abs(way.x) > std::abs(way.y)) way.x >= 0 ? OnSwipeRight() : OnSwipeLeft();
    else way.y >= 0 ? OnSwipeUp() : OnSwipeDown();
}

void ButtonCancelEvent::OnCreated() {
    Object()->Get<Button>()->onClick.Add({this, [] { Events::CancelButton(); }});  // also when Escape stands for it
}
