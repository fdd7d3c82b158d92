/*
 * Leaves the arrow stuck where it hit for 8 seconds in place of its usual end of life.
 */
#include "Arrow.h"

#include "DamageGetter.h"
#include "GunPerk.h"

void Arrow::Crush(const Hit& hit) {
    constexpr float stays = 8;
    Stick(hit);
    CancelCalls("EndLife");
    CallLater("Death", stays);
    if (const Ref<DamageGetter> getter = hit.object->Get<DamageGetter>()) SendDamage(getter, hit, damage);
    else if (MyPerk) MyPerk->OnHitObstacle(hit);
}
