#pragma once
#include "DamageGetter.h"
#include "Engine/Maths/Bounds.h"
#include "SceneObjectInstantiater.h"

// Something that stands in a battle and can be broken. Each game counts
// only what its own player does to it; who breaks it removes it for all.
class BuildInGameDamage : public DamageGetter, public ISceneObject {
public:
    // This player has struck one: what was left of its life, what is left, the most.
    static inline HandlerList<float, float, float> onHit;

    bool IsEnemy() const override { return false; }
    bool IsDead() const override { return _life <= 0; }
    bool IsThing() const override { return true; }
    void SeeHit() override;  // whoever stands behind it sees that it won't protect him for ever
    float Life() const { return _life; }
    virtual std::string Material() const;  // "wood", "stone" or "metal": how it sounds and breaks

protected:
    static constexpr float HP_IN_BATTLE_ROYALE = 270;  // where the tables say nothing
    void TakeDamage(float damage, const Killer& killer, const Hit& hit, const std::string& weapon) override;
    virtual void Death();
    Bounds Space() const;  // that it fills in the world
    virtual void ShowHit(const Hit& hit) const;
    virtual void ShowBreak() const;

private:
    float _life = 1, _maxLife = 1;
    Ref<SceneObject> hitScaleTransform;  // what wobbles at a hit; none: nothing, as people may stand on it
    Routine _wobble;

    void OnCreated() override;
    void OnDestroyed() override;
    Routine ScaleHit();

    DESCRIBE(BuildInGameDamage, (DamageGetter), (Life), (hitScaleTransform))
};
