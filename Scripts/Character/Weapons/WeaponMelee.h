#pragma once
#include "ArmorPerk.h"
#include "WeaponCommon.h"

// What is swung: hits a moment after the swing began, what one looks at
// or, failing that, one who stands close. A broad blade takes all of them.
class WeaponMelee : public WeaponCommon {
private:
    float ModifiedDamage() const override {
        return Weapon::ModifiedDamage() * ArmorPerk::GetCoef(Perk::Type::DareDevil);
    }
    void Shoot() override { Start(Strike()); }
    Routine Strike();
    void StrikeNear(const Ref<DamageGetter>& struck);  // besides this one
    void OnHit(const Ref<DamageGetter>& somebody, const Hit& hit) override;

    DESCRIBE(WeaponMelee, (WeaponCommon), ())
};
