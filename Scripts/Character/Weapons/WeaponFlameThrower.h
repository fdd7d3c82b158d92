#pragma once
#include "WeaponCommon.h"

// Burns all before it, from the nearest to the end of its flame, each of them once a shot.
class WeaponFlameThrower : public WeaponCommon {
private:
    static constexpr float widest = 2.2f;  // meters from the middle of the flame to its edge
    Ref<Particles> _flame;                 // made with the first shot
    bool _burns = false;

    void Reload() override;
    void ShootAnimation() override;
    void StopShootAnimation() override;
    void DoDamage() override;
    bool Reaches(const Bounds& somebody) const;

    DESCRIBE(WeaponFlameThrower, (WeaponCommon), ())
};
