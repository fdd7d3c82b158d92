/*
 * Carries out on a bot what the damage effects ask for: the bot's controller gives the full health
 * and is slowed, while damage goes to the body below it.
 */
#pragma once
#include "BotController.h"
#include "DamageEffectsController.h"
#include "DamageGetter.h"
#include "Engine/Rooms/Relay.h"

// On a bot. What it takes away counts as the player's.
class DamageEffectsOnBot : public DamageEffectsController {
private:
    float Whole() const override { return Object()->Get<BotController>()->maxHP; }
    void DoDamage(float damage, int, const std::string& weapon) override {
        const Ref<DamageGetter> body = Object()->GetBelow<DamageGetter>();
        if (!body || body->IsDead()) return;
        // No ray gave this hit, so one is put together with a point above the body's position.
        const Hit hit{{}, body->Object(), 0, body->Object()->Position() + Vector3::Up, {}};
        body->TakeDeflectDamage(damage, Relay::LocalPlayer(), hit, weapon);
    }
    void Slow(float coefficient) override { Object()->Get<BotController>()->Slow(coefficient); }

    DESCRIBE(DamageEffectsOnBot, (DamageEffectsController), ())
};
