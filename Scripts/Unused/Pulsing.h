#pragma once
#include "Engine/Engine.h"

// Lets its object grow and shrink, on and on.
class Pulsing : public Component {
public:
    float scaleMin = 1, scaleMax = 2;
    float speed = 1;     // of the scale, a second
    float modifier = 1;  // 1 while it grows, -1 while it shrinks

    float ScaleFromMax() const { return (Object()->LocalScale().x - scaleMin) / (scaleMax - scaleMin); }  // 0 to 1

private:
    void OnFrame() override {
        Vector3 scale = Object()->LocalScale();
        const float step = modifier * speed * Time::Delta(), wanted = scale.x + step;
        if (wanted > scaleMin && wanted < scaleMax) {
            scale.x = wanted;
            scale.y += step;
        } else {
            const bool isSmallest = wanted <= scaleMin;
            scale.x = scale.y = isSmallest ? scaleMin : scaleMax;
            modifier = isSmallest ? 1.f : -1.f;
        }
        Object()->SetLocalScale(scale);
    }

    DESCRIBE(Pulsing, (Component), (scaleMin, scaleMax, speed, modifier, ScaleFromMax))
};
