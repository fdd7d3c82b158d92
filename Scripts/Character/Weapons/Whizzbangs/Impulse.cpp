/*
 * Hurts whatever has a DamageGetter, things included, or else tells the perk of the obstacle; the
 * burst is sent before Death ends the object.
 */
#include "Impulse.h"

#include "DamageGetter.h"
#include "GunPerk.h"

void Impulse::Crush(const Hit& hit) {
    if (const Ref<DamageGetter> somebody = hit.object->Get<DamageGetter>()) SendDamage(somebody, hit, damage);
    else if (MyPerk) MyPerk->OnHitObstacle(hit);
    Everywhere("Burst", {hit.point, hit.normal});
    Death();
}
