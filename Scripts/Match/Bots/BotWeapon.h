#pragma once
#include "Weapon.h"

class BotController;
class BotEyes;

// The weapon of a bot. While he shoots, a ray goes to his target again and again, and chance says whether it hits.
class BotWeapon : public Weapon {
public:
    bool isShoot = false;  // he wants it to
    float BotAccuracy = 1, DamageCoeff = 1;
    Ref<BotController> MyBot;

    void Init(const Ref<PlayerManager_2>& player, const Ref<WeaponController>& controller) override;
    void ShowAim() const { Effects::PlayOn("aim", FirePoint()); }

private:
    static constexpr int BOT_WEAPON_UPGRADE_LEVEL = 0;
    int _ammoInClip = -1;  // -1: it takes none
    Routine _shooting;

    float ModifiedDamage() const override { return Controller()->Damage * DamageCoeff; }
    void ShootAnimation() override;
    void FrameUpdate() override;
    Routine Shooting();
    Routine Reloading();
    void SingleShoot();
    void Miss();
    bool HandleHit(const Hit& hit);

    DESCRIBE(BotWeapon, (Weapon), (isShoot, BotAccuracy, DamageCoeff))
};
