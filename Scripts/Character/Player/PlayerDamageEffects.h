#pragma once
#include "ArmorPerk.h"
#include "DamageEffectsController.h"
#include "GlobalVariables.h"
#include "PlayerHealth.h"
#include "PlayerManager_2.h"
#include "PlayerSpeedController.h"

// On a player's character. Those of others only show them.
class PlayerDamageEffects : public DamageEffectsController {
private:
    float Whole() const override { return GlobalVariables::maxPlayerHealth + GlobalVariables::maxPlayerArmor; }
    void DoDamage(float damage, int attackerId, const std::string& weapon) override { Object()->Get<PlayerHealth>()->Take(damage, attackerId, weapon, true); }
    bool IsSeen() const override { return Object()->Get<PlayerManager_2>()->camera_mode == PlayerManager_2::ThirdPerson; }
    float FireCoef() const override {
        ArmorPerk::TellOf(Perk::Type::VulkanEdge);
        return ArmorPerk::GetCoef(Perk::Type::VulkanEdge);
    }
    void Slow(float coefficient) override {
        if (Object()->Get<PlayerManager_2>()->isMine()) PlayerSpeedController::SetMod(SpeedMods::DAMAGE_EFFECT_POISON, coefficient);
    }

    DESCRIBE(PlayerDamageEffects, (DamageEffectsController), ())
};
