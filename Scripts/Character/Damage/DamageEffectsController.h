#pragma once
#include "Perk.h"

// Poison and fire: after the hit of a weapon that has them they go on hurting, once a second. One who does it again
// while it lasts adds nothing, somebody else does.
class DamageEffectsController : public Component {
public:
    void CheckEffects(int attackerId, const std::string& weapon);
    void StopEffects();
    // For the other machines, where the same is seen and nothing hurts:
    // a byte for each, the number of the ability that causes it.
    std::string Working() const;
    void Show(const std::string& effects);

protected:
    virtual float Whole() const = 0;  // health and armor when nothing is missing, of which they take a share
    virtual void DoDamage(float damage, int attackerId, const std::string& weapon) = 0;
    virtual void Slow(float coefficient) = 0;  // 1: as fast as before

private:
    struct Effect {
        Perk::Type type;  // that causes it
        int attackerId;
        Routine routine;
    };
    std::vector<Effect> _workingEffects;
    std::string _told;  // what is shown of another machine's

    Ref<SceneObject> MakeSeen(Perk::Type type);
    Routine Work(Perk::Type type, int attackerId, std::string weapon);

    DESCRIBE(DamageEffectsController, (Component), (StopEffects))
};
