#pragma once
#include "DamageGetter.h"

class PlayerManager_2;

// A part of a player's character.
class PlayerDamageGetter : public DamageGetter {
public:
    bool IsEnemy() const override;
    bool IsDead() const override;
    bool IsMine() const override;
    Ref<SceneObject> Whole() const override;
    // The rules of the mode among players: mates only heal each other, others only hurt.
    static bool MayDo(float damage, int killersTeam, const RelayPlayer& victim);

private:
    Ref<PlayerManager_2> MyPlayer;

    void OnCreated() override;
    bool IsDefeated() const;
    bool IsMate(int team) const;
    bool Counts(float damage, const VirtualPlayer& killer) const override;
    void Pass(float damage, const Killer& killer, const std::string& weapon) override;
    bool HasArmor() const override;
    bool IsSafe() const override;

    DESCRIBE(PlayerDamageGetter, (DamageGetter), ())
};
