#pragma once
#include "ArmorPerk.h"
#include "WeaponCommon.h"

// Throws or launches what flies by itself: grenades, rockets, arrows.
class WeaponGrenade : public WeaponCommon {
private:
    Routine _throw;

    float ModifiedDamage() const override { return Weapon::ModifiedDamage() * ArmorPerk::GetCoef(Perk::Type::Grenader); }
    void Disarmed(const Ref<SceneObject>& container) override;
    void Shoot() override {
        if (!_throw.IsRunning()) _throw = Start(StartThrow());
    }
    Routine StartThrow();
    void ThrowGrenade();
    Vector3 Aim(const Vector3& from) const;

    DESCRIBE(WeaponGrenade, (WeaponCommon), ())
};
