#pragma once
#include "Widget.h"

// A circle that touches the sides of its widget, with soft edges. It can lay a veil over all that is outside of it.
class Ring : public Widget {
public:
    float thickness = 3;  // units
    float veil = 0;       // how opaque that is

private:
    void Draw(Brush& brush) override;

    DESCRIBE(Ring, (Widget), (thickness, veil))
};
