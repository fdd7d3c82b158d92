#pragma once
#include "CameraRotate.h"
#include "Engine/Interface/Interface.h"

// In a button amid the half on which one turns the view, that acts when the
// finger is lifted: a finger that has turned the view has pressed nothing.
class ClickedAtRest : public Component, public TouchNotices {
    Vector2 _from;

    void OnPress(bool pressed) override {
        if (pressed) _from = Touches::Current().position;
    }
    void OnDrag(Vector2) override {
        if (!MobileCameraRotate::IsPress(_from, Touches::Current().position)) Touches::CancelClick();
    }

    DESCRIBE(ClickedAtRest, (Component), ())
};
