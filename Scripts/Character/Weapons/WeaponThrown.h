#pragma once
#include "WeaponGrenade.h"

// What is thrown by hand, such as a grenade: the weapon itself flies off, and the hand is empty then. Fire throws it
// when it is pressed for that. Whoever has held it since before goes on shooting afterwards.
class WeaponThrown : public WeaponGrenade {
public:
    WeaponThrown() { autoAim = autoFire = false; }
    bool HasMagazine() const override { return false; }

private:
    void FrameUpdate() override;
    bool IsPulled() const override;
    void Shoot() override;
    Vector3 Hand() const override;
    Vector3 Speed(const Vector3& way) const override {
        return (way + Vector3::Up * 0.3f) * (Controller()->ThrowPower * 3);
    }

    DESCRIBE(WeaponThrown, (WeaponGrenade), ())
};
