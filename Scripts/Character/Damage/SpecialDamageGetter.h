#pragma once
#include "DamageGetter.h"

// A part of something that deals with its hits by itself: whoever hears of one lessens it to what it has taken. That is
// shown as with anybody else; what glances off is not.
class SpecialDamageGetter : public DamageGetter {
public:
    HandlerList<float&, const Vector3&, const std::string&> onHitted;  // as strong as it was sent; where; with what

    bool isSafe = false;  // nothing hurts it now, so nobody is helped to aim at it
    bool flashes = true;  // as a whole; what is as large as a house only shows where it was struck

    // Of all parts of somebody.
    static void HearAll(
        const Ref<SceneObject>& whole, const Handler<float&, const Vector3&, const std::string&>& handler);
    static void SetSafe(const Ref<SceneObject>& whole, bool safe);

    bool IsEnemy() const override { return !isSafe; }
    Ref<SceneObject> Whole() const override;

private:
    void TakeDamage(float damage, const Killer& killer, const Hit& hit, const std::string& weapon) override;

    DESCRIBE(SpecialDamageGetter, (DamageGetter), (isSafe, flashes))
};
