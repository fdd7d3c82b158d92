#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/TextureWidget.h"

// Fades the texture beside it in and out.
class SmoothBlinkinTexture : public Component {
public:
    float speed = 2;            // radians of the wave a second
    bool continuously = false;  // else it stays away for half of the time

private:
    void OnFrame() override {
        const float wave = float(std::sin(Time::Now() * speed));
        Object()->Get<TextureWidget>()->SetAlpha(continuously ? std::abs(wave) : wave);
    }

    DESCRIBE(SmoothBlinkinTexture, (Component), (speed, continuously))
};
