#pragma once
#include "Arrow.h"
#include "DamageGetter.h"

// A splinter: it glances off whatever is no person so many times before it stays there.
class FlackArrow : public Arrow {
    int numbounce = 1;

    void Crush(const Hit& hit) override {
        constexpr float off = 0.03f, slower = 0.7f;  // meters, or it would begin inside; share of its speed
        if (Somebody(hit) || numbounce-- <= 0) return Arrow::Crush(hit);
        Object()->SetPosition(hit.point + hit.normal * off);
        Launch((Velocity() - hit.normal * (2 * Vector3::Dot(Velocity(), hit.normal))) * slower);
    }

    DESCRIBE(FlackArrow, (Arrow), (), (numbounce))
};
