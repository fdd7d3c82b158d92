#pragma once
#include "DamageGetter.h"
#include "Grenade.h"

// Lets a mine burst as soon as anything hurts it, in the game of whoever has laid it.
class ShotMine : public DamageGetter {
private:
    bool IsEnemy() const override { return false; }
    void TakeDamage(float damage, const Killer&, const Hit&, const std::string&) override {
        const Ref<NetworkView> mine = Object()->Get<NetworkView>();
        if (damage > 0) mine->CallOne(mine->Owner(), "Boom");
    }

    DESCRIBE(ShotMine, (DamageGetter), ())
};
