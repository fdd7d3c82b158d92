#pragma once
#include "Weapon.h"

// A gun that hits at once along a ray: single shots, bursts, and shotguns with eight rays a shot. On this machine's character it shoots
// while the fire control is held; on others it shows their shots.
class WeaponCommon : public Weapon {
public:
    void Init(const Ref<PlayerManager_2>& player, const Ref<WeaponController>& controller) override;
    void Armed(const Ref<SceneObject>& hand) override;
    void Disarmed(const Ref<SceneObject>& container) override;
    void Reload() override;
    void ShootOnce() { _shotAsked = true; }  // as soon as it can, though nobody holds the fire control

protected:
    float rapid = -1;  // seconds until it may shoot again

    void WaitForNext();  // shot
    virtual void HandleShoot();
    virtual void HandleNotMine();
    virtual void Shoot();
    virtual void SingleShootRoutine(bool startAnimation);
    virtual void DoDamage();
    void FrameUpdate() override;
    struct Ray GetRay() const;

private:
    float hitChanceAtBigDistance = 0;
    float currentSpread = 1;    // as the crosshair shows it
    bool _reloadAsked = false;  // while the last shot was still on its way
    bool _shotAsked = false;
    Routine _burst;

    void HandleMine();
    Routine MultiShootRoutine();
    bool IsMuzzleInWall();
    void SendRound(const struct Ray& ray, float range);  // whoever shot it
    bool Counts(const Hit& hit, float range) const;

    DESCRIBE(WeaponCommon, (Weapon), ())
};
