#pragma once
#include "Whizzbang.h"

// A charge that flies straight on and bursts where it strikes. It hurts only whom it touches.
class Impulse : public Whizzbang {
public:
    void Burst(const Vector3& place, const Vector3& normal) {
        Effects::Play(explosion, {place, Quaternion::FromTo(Vector3::Up, normal)});
    }

private:
    std::string explosion;  // the effect, which also leaves the hole

    void Crush(const Hit& hit) override;

    DESCRIBE(Impulse, (Whizzbang), (Burst), (explosion))
};
