#pragma once
#include "DamageGetter.h"
#include "Grenade.h"

// Lets a mine burst as soon as anything hurts it.
class ShotMine : public DamageGetter {
private:
    bool IsEnemy() const override { return false; }
    void TakeDamage(float damage, const Killer&, const Hit&, const std::string&) override {
        if (damage > 0) Object()->Get<MineGrenade>()->Boom();
    }

    DESCRIBE(ShotMine, (DamageGetter), ())
};
