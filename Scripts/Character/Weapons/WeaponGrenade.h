#pragma once
#include "ArmorPerk.h"
#include "GunType.h"
#include "WeaponCommon.h"

// Throws or launches what flies by itself: grenades, rockets, arrows.
class WeaponGrenade : public WeaponCommon {
private:
    Routine _throw;

    float ModifiedDamage() const override { return Weapon::ModifiedDamage() * ArmorPerk::GetCoef(Perk::Type::Grenader); }
    void Disarmed(const Ref<SceneObject>& container) override;
    void FrameUpdate() override;
    void Shoot() override {
        if (!_throw.IsRunning()) _throw = Start(StartThrow());
    }
    bool IsThrown() const { return Controller()->CurrentGunType == GunType::Grenade; }  // the hand is empty then
    Routine StartThrow();
    void ThrowGrenade();
    Vector3 Aim(const Vector3& from) const;

    DESCRIBE(WeaponGrenade, (WeaponCommon), ())
};
