#pragma once
#include "TargetableObject.h"

class Widget;

// A part of the screen, in pixels from its middle, y up.
struct ScreenBox {
    float left = 0, right = 0, bottom = 0, top = 0;

    static std::optional<ScreenBox> Of(const TargetableObject& target, const Camera& camera);  // none when he is behind
    static ScreenBox Of(const Widget& widget);
    static ScreenBox Around(Vector2 middle, float half) {
        return {middle.x - half, middle.x + half, middle.y - half, middle.y + half};
    }

    Vector2 Middle() const { return {(left + right) / 2, (bottom + top) / 2}; }
    bool Meets(const ScreenBox& other) const {
        return left < other.right && right > other.left && bottom < other.top && top > other.bottom;
    }
};
