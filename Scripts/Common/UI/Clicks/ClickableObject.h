#pragma once
#include "Engine/Engine.h"
#include "Engine/Input/Touch.h"

// A thing in the room that can be tapped, with a finger or the mouse. It needs a collider on its own object, in the
// usual layer. What lies over it on the screen, such as a button, gets the touch instead.
class ClickableObject : public Component {
public:
    bool onlyIfAllWindowsClosed = true;  // no menu and no popup
    float onClickPeriod = 0.3f;          // a press that is released on it within so many seconds is a click
    ActionList onPressDown, onPressUp, onClick;

    void OnButtonClick();

private:
    double _pressed = -1;  // when

    void OnFrame() override;
    bool IsHit(TouchPhase phase) const;  // by the first finger that is in this phase

    DESCRIBE(ClickableObject, (Component),
        (onlyIfAllWindowsClosed, onClickPeriod, onPressDown, onPressUp, onClick, OnButtonClick))
};
