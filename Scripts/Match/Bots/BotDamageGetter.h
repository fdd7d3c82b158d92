/*
 * Ties a part that can be hit to the bot above it, which then answers for its damage and death.
 */
#pragma once
#include "BotController.h"
#include "DamageGetter.h"

// A part of a bot.
class BotDamageGetter : public DamageGetter {
public:
    // A part without a bot counts as dead, so Pass can rely on having one only after this.
    bool IsDead() const override { return !MyBot || MyBot->state == BotState::DEAD; }
    Ref<SceneObject> Whole() const override { return MyBot ? MyBot->Object() : Object(); }

private:
    Ref<BotController> MyBot;

    void OnCreated() override { MyBot = Object()->GetAbove<BotController>(); }
    void TakeDamage(float damage, const Killer& killer, const Hit& hit, const std::string& weapon) override;
    void Pass(float damage, const Killer& killer, const std::string& weapon) override;

    DESCRIBE(BotDamageGetter, (DamageGetter), ())
};
