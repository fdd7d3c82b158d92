/*
 * Answers for the whole character by asking a DamageGetter below it. Where there is none, he
 * counts as dead, and so is neither an enemy nor a mate.
 */
#include "TargetableObject.h"

#include "DamageGetter.h"

bool TargetableObject::IsEnemy() const {
    const Ref<DamageGetter> limb = Object()->GetBelow<DamageGetter>();
    return limb && limb->IsEnemy() && !limb->IsDead();
}
bool TargetableObject::IsMate() const {
    const Ref<DamageGetter> limb = Object()->GetBelow<DamageGetter>();
    return limb && !limb->IsEnemy() && !limb->IsDead();
}
bool TargetableObject::IsDead() const {
    const Ref<DamageGetter> limb = Object()->GetBelow<DamageGetter>();
    return !limb || limb->IsDead();
}
