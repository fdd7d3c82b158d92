/*
 * Replaces the ray of a common gun with something that flies. Shoot only starts StartThrow, which
 * waits, takes the round and then calls ThrowGrenade; derived weapons change where it starts and
 * how fast through Hand and Speed.
 */
#pragma once
#include "ArmorPerk.h"
#include "WeaponCommon.h"

// Sends off what flies by itself: rockets, arrows, charges.
class WeaponGrenade : public WeaponCommon {
public:
    bool IsAboutToShoot() const override { return _throw.IsRunning() || WeaponCommon::IsAboutToShoot(); }

protected:
    void Shoot() override {
        // Asked again during that wait, it does nothing.
        if (!_throw.IsRunning()) _throw = Start(StartThrow());
    }

private:
    Routine _throw;

    float ModifiedDamage() const override {
        return Weapon::ModifiedDamage() * ArmorPerk::GetCoef(Perk::Type::Grenader);
    }
    void Disarmed(const Ref<SceneObject>& container) override;
    Routine StartThrow();
    void ThrowGrenade();
    Vector3 Aim(const Vector3& from) const;
    // From where it flies.
    virtual Vector3 Hand() const { return FirePoint()->Position(); }
    virtual Vector3 Speed(const Vector3& way) const { return way * (Controller()->ThrowPower * 5); }  // meters a second

    DESCRIBE(WeaponGrenade, (WeaponCommon), ())
};
