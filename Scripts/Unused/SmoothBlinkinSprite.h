#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/Widget.h"

// Fades the widget beside it in and out.
class SmoothBlinkinSprite : public Component {
public:
    float speed = 2;            // radians of the wave a second
    bool continuously = false;  // else it stays away for half of the time

private:
    void OnFrame() override {
        const float wave = float(std::sin(Time::Now() * speed));
        Object()->Get<Widget>()->SetAlpha(continuously ? std::abs(wave) : wave);
    }

    DESCRIBE(SmoothBlinkinSprite, (Component), (speed, continuously))
};

// The same, as pictures name it.
class SmoothBlinkinTexture : public SmoothBlinkinSprite {
    DESCRIBE(SmoothBlinkinTexture, (SmoothBlinkinSprite), ())
};
