#pragma once
#include "Engine/Engine.h"

// Hovers: bobs up and down around where it was switched on, more and more during the first second.
class OrbEffect : public Component {
public:
    float maxShift = 0.5f;  // meters
    float speed = 200;      // degrees of a full swing a second

private:
    float shift = 0, angle = 0, startY = 0;

    void OnActivated() override { startY = Object()->Position().y; }
    void OnFrame() override {
        constexpr float growth = 0.5f;
        shift = std::min(maxShift, shift + growth * Time::Delta());
        angle = std::fmod(angle + speed * Time::Delta(), 360.f);
        const Vector3 place = Object()->Position();
        Object()->SetPosition({place.x, startY + shift * std::sin(angle / Degrees), place.z});
    }

    DESCRIBE(OrbEffect, (Component), (maxShift, speed), (shift, angle))
};
