#pragma once
#include "Engine/Maths/Vector.h"

// What a finger or the mouse does to an object, told to each of its components that also derives from this.
// Whoever was told true is told false, wherever the finger is by then.
class TouchNotices {
public:
    virtual void OnPress(bool /*pressed*/) {}
    virtual void OnClick() {}  // pressed and released on the same object
    virtual void OnHover(bool /*hovered*/) {}
    virtual void OnSelect(bool /*selected*/) {}  // was the last one pressed
    virtual void OnDrag(Vector2 /*units*/) {}    // moved while pressed, y up
    virtual void OnWheel(float /*notches*/) {}

protected:
    ~TouchNotices() = default;
};
