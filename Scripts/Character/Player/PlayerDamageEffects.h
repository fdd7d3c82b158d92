/*
 * Ties the general damage effects to a player: damage goes to his PlayerHealth, slowing to the
 * speed modifiers, and his own flames show only from outside.
 */
#pragma once
#include "DamageEffectsController.h"
#include "PlayerHealth.h"
#include "PlayerManager_2.h"
#include "PlayerSpeedController.h"

// On a player's character. Those of others only show them.
class PlayerDamageEffects : public DamageEffectsController {
private:
    // Through one's own eyes flames would hide everything.
    void OnFrame() override {
        const Ref<PlayerManager_2> player = Object()->Get<PlayerManager_2>();
        if (!player->isMine()) return;
        // Checked every frame, so an effect that is added later or a change of view is caught too.
        for (const Ref<SceneObject>& shown : Object()->Children())
            if (shown->Name() == "Effect") shown->SetActive(player->camera_mode == PlayerManager_2::ThirdPerson);
    }
    // Armor counts in full beside health: 100 of each would make 200.
    float Whole() const override {
        const Life& life = *Object()->Get<PlayerManager_2>()->life;
        return life.mostHealth + life.mostArmor;
    }
    void DoDamage(float damage, int attackerId, const std::string& weapon) override {
        Object()->Get<PlayerHealth>()->Take(damage, attackerId, weapon, true);
    }
    void Slow(float coefficient) override {
        // The speed modifiers are static, so without this check another's poison would slow this
        // machine's player.
        if (Object()->Get<PlayerManager_2>()->isMine())
            PlayerSpeedController::SetMod(SpeedMods::DAMAGE_EFFECT_POISON, coefficient);
    }

    DESCRIBE(PlayerDamageEffects, (DamageEffectsController), ())
};
