#pragma once
#include "Engine/Events/ActionList.h"
#include "Engine/Interface/Interface.h"

// Tells quick swipes and taps that begin on its widget.
class TS_SwipeDetector : public Component, public TouchNotices {
public:
    ActionList OnSwipeRight, OnSwipeLeft, OnSwipeUp, OnSwipeDown, OnTap;

private:
    float minSwipeDist = 50, maxSwipeTime = 0.5f;  // pixels, seconds
    double fingerStartTime = 0;
    Vector2 fingerStartPos;

    void OnPress(bool pressed) override;

    DESCRIBE(TS_SwipeDetector, (Component), (OnSwipeRight, OnSwipeLeft, OnSwipeUp, OnSwipeDown, OnTap),
        (minSwipeDist, maxSwipeTime))
};

// On a button: gives up, for whoever waits, such as for a connection that was lost.
class ButtonCancelEvent : public Component {
    void OnCreated() override;

    DESCRIBE(ButtonCancelEvent, (Component), ())
};
