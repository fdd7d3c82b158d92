#pragma once
#include "WeaponCommon.h"

// Sends out a beam that stands for as long as one shoots, and hurts
// what it meets again and again. It takes a moment to light up.
class WeaponRay : public WeaponCommon {
private:
    static constexpr float startTakes = 0.3f, stopTakes = 0.25f;  // seconds
    Ref<Particles> _beam, _end;                                   // made with the first shot
    bool _started = false, _burns = false;

    void Reload() override;
    void FrameUpdate() override;
    void HandleShoot() override;
    void HandleNotMine() override;
    void ShootAnimation() override;
    void StopShootAnimation() override;
    void DoDamage() override;
    void StartShoot();
    void SpawnBeam();

    DESCRIBE(WeaponRay, (WeaponCommon), ())
};
