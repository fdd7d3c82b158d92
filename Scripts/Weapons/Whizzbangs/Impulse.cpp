/*
 * Hurts what it strikes, or tells the perk of an obstacle, then plays its effect along the surface
 * normal and disappears.
 */
#include "Impulse.h"

#include "DamageGetter.h"
#include "GunPerk.h"

void Impulse::Crush(const Hit& hit) {
    if (const Ref<DamageGetter> somebody = hit.object->Get<DamageGetter>()) SendDamage(somebody, hit, damage);
    else if (MyPerk) MyPerk->OnHitObstacle(hit);
    Effects::Play(explosion, {hit.point, Quaternion::FromTo(Vector3::Up, hit.normal)});
    Death();
}
