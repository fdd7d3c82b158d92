#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/TouchNotices.h"

// Does what the data says when its object is touched.
class ButtonEvent : public Component, public TouchNotices {
public:
    ActionList onPressDown, onPressUp, onClick;

private:
    void OnPress(bool pressed) override { pressed ? onPressDown() : onPressUp(); }
    void OnClick() override { onClick(); }

    DESCRIBE(ButtonEvent, (Component), (onPressDown, onPressUp, onClick))
};
