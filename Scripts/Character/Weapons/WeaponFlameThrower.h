#pragma once
#include "Engine/Effects/Particles.h"
#include "WeaponCommon.h"

// Burns whoever stands right before it, each of them once a shot.
class WeaponFlameThrower : public WeaponCommon {
private:
    Ref<Particles> _flame;  // made with the first shot

    void Reload() override;
    void ShootAnimation() override;
    void StopShootAnimation() override;
    void DoDamage() override;

    DESCRIBE(WeaponFlameThrower, (WeaponCommon), ())
};
