#pragma once
#include "Engine/Engine.h"

// Drifts slowly along its way and begins anew: clouds behind a window, whose two ends nobody sees.
class ScrollingBackground : public Component {
public:
    float speed = 0.01f;  // ways a second
    Vector3 way{1.2f, 1.2f, 0};
    float passed = 0;  // share of the way at the beginning, so that several don't come together

private:
    Vector3 _start;

    void OnCreated() override { _start = Object()->Position(); }
    void OnFrame() override {
        passed += Time::Delta() * speed;
        if (passed > 1) passed = 0;
        Object()->SetPosition(_start + way * passed);
    }

    DESCRIBE(ScrollingBackground, (Component), (speed, way, passed))
};
