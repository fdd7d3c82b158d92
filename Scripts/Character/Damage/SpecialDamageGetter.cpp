/*
 * Leaves the outcome of a hit to whoever listens on the part, instead of the stages in
 * DamageGetter: here are no modifiers and no bonus for the head. Listeners get the damage by
 * reference and may lower it before it is shown.
 */
#include "SpecialDamageGetter.h"

#include "Events.h"
#include "HitFlash.h"
#include "Life.h"
#include "TargetableObject.h"

void SpecialDamageGetter::HearAll(
    const Ref<SceneObject>& whole, const Handler<float&, const Vector3&, const std::string&>& handler) {
    // Reaches only the parts that are there at the time of the call.
    for (const Ref<SpecialDamageGetter>& part : whole->GetAllBelow<SpecialDamageGetter>()) part->onHitted.Add(handler);
}
void SpecialDamageGetter::SetSafe(const Ref<SceneObject>& whole, bool safe) {
    for (const Ref<SpecialDamageGetter>& part : whole->GetAllBelow<SpecialDamageGetter>()) part->isSafe = safe;
}

Ref<SceneObject> SpecialDamageGetter::Whole() const {
    const Ref<TargetableObject> body = Object()->GetAbove<TargetableObject>();
    return body ? body->Object() : Object();
}

void SpecialDamageGetter::TakeDamage(float damage, const Killer& killer, const Hit& hit, const std::string& weapon) {
    if (damage <= 0) return;
    if (const Ref<SceneObject>& me = Life::Mine().body; killer->IsMyPlayer())
        onMyHit(weapon, false, me ? Vector3::Distance(me->Position(), hit.point) : 0);
    const float sent = damage;
    onHitted(damage, hit.point, weapon);
    if (damage <= 0) return;
    // If a listener makes 30 of 50, the label reads 30 and is marked as for armor; at 0 nothing
    // shows.
    Events::AddHitLabel(hit.point, damage, false, damage < sent);
    if (flashes) HitFlash::On(Object());
}
