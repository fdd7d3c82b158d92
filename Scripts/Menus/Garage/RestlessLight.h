#pragma once
#include <cmath>

#include "Engine/Engine.h"

// Makes the lamp beside it a little brighter and darker all the time, as an old one is.
class RestlessLight : public Component {
public:
    float brightness = 1, unrest = 0.2f;

private:
    void OnFrame() override {
        const float time = float(Time::Now());
        const float wave =
            std::sin(time * 2.1f) * 0.5f + std::sin(time * 5.3f + 1) * 0.3f + std::sin(time * 13.7f) * 0.2f;
        Object()->Get<Light>()->SetIntensity(brightness * (1 + unrest * wave));
    }

    DESCRIBE(RestlessLight, (Component), (brightness, unrest))
};
