#pragma once
#include "Weapon.h"

class PlayerStream;

// A gun that hits at once along a ray: single shots, bursts, and shotguns with eight rays a shot. On this machine's
// character it shoots while the fire control is held; on others it shows their shots.
class WeaponCommon : public Weapon {
public:
    void Init(const Ref<PlayerManager_2>& player, const Ref<WeaponController>& controller) override;
    void Armed(const Ref<SceneObject>& hand) override;
    void Disarmed(const Ref<SceneObject>& container) override;
    void Reload() override;
    bool Shoots() const override { return true; }
    void ShootOnce() { _shotAsked = true; }  // as soon as it can, though nobody holds the fire control
    virtual bool IsAboutToShoot() const { return _shotAsked; }

protected:
    virtual bool IsPulled() const;  // he wants it to shoot
    virtual void HandleShoot();
    virtual void HandleNotMine();
    virtual void Shoot();
    virtual void SingleShootRoutine(bool startAnimation);
    virtual void DoDamage();
    // A shot of this machine's player has met somebody, or something else that can be hurt.
    virtual void OnHit(const Ref<DamageGetter>& somebody, const Hit& hit) { Hurt(somebody, hit); }
    void FrameUpdate() override;
    struct Ray GetRay() const;  // of a shot: from his eyes; as others see it from the muzzle
    PlayerStream& Stream() const;

private:
    float hitChanceAtBigDistance = 0;
    bool _reloadAsked = false;  // while the last shot was still on its way
    bool _shotAsked = false;
    Routine _burst;

    void HandleMine();
    void ShootNow();
    Routine MultiShootRoutine();
    Routine ForgetLateShots();
    bool IsMuzzleInWall();
    void SendRound(float range);  // whoever shot it

    DESCRIBE(WeaponCommon, (Weapon), ())
};
