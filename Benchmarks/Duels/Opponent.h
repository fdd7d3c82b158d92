#pragma once
#include "DamageEffectsController.h"
#include "DamageGetter.h"

// Somebody to shoot at: as wide and high as a player, and with a life of his own. He steps from side to side, and after
// his fall the next one stands in his place.
class Opponent : public DamageEffectsController {
public:
    static constexpr float averageLife = 125;  // health with armor

    float Velocity() const { return _side * 3.5f; }  // meters a second, to the right
    bool HasFallen() const { return _life <= 0; }
    void StandAt(float distance);
    void Suffer(float damage, const std::shared_ptr<VirtualPlayer>& killer, const std::string& weapon);

private:
    float _full = 0, _life = 0;
    float _side = 1, _slowed = 1;
    double _turns = 0;

    void OnCreated() override;
    void OnFrame() override;
    float Whole() const override { return _full; }
    void Slow(float coefficient) override { _slowed = coefficient; }
    void DoDamage(float damage, int, const std::string& weapon) override;

    DESCRIBE(Opponent, (DamageEffectsController), ())
};

// A part of the opponent.
class OpponentLimb : public DamageGetter {
public:
    bool IsDead() const override { return Of()->HasFallen(); }
    Ref<SceneObject> Whole() const override { return Of()->Object(); }

private:
    Ref<Opponent> Of() const { return Object()->GetAbove<Opponent>(); }
    void Pass(float damage, const Killer& killer, const std::string& weapon) override {
        Of()->Suffer(damage, killer, weapon);
    }

    DESCRIBE(OpponentLimb, (DamageGetter), ())
};
