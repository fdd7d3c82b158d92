/*
 * Carries out a swing: Strike waits for the blow to land, then looks along the view for a target,
 * and StrikeNear searches the space ahead for others. Both hurt through OnHit, which also tells
 * the armor perk.
 */
#include "WeaponMelee.h"

#include "DamageGetter.h"
#include "PlayerManager_2.h"
#include "Walls.h"

Routine WeaponMelee::Strike() {
    constexpr float kick = 8, reach = 1.3f;  // of its distance
    ShootAnimation();
    co_await Seconds(Controller()->TimeToDamage);
    Player()->isShoot = false;
    onRecoil(kick);
    const Ray sight{Player()->EyePosition(), Player()->ViewDirection()};
    // With a distance of 2 meters this looks 2.6 meters ahead, from where he stands and looks
    // after the wait.
    const std::optional<Hit> hit = Meets(sight, Controller()->AttackDistance * reach);
    const Ref<DamageGetter> seen = hit ? hit->object->Get<DamageGetter>() : nullptr;
    if (seen) OnHit(seen, *hit);
    else if (hit) HitGround(*hit);
    // A narrow weapon that met anything, even a wall, is done; one with AreaDamage goes on to the
    // others.
    if (!hit || Controller()->AreaDamage) StrikeNear(seen);
}

void WeaponMelee::OnHit(const Ref<DamageGetter>& somebody, const Hit& hit) {
    WeaponCommon::OnHit(somebody, hit);
    ArmorPerk::TellOf(Perk::Type::DareDevil);
}
// The player's own walls are spared by what goes all round.
void WeaponMelee::StrikeNear(const Ref<DamageGetter>& struck) {
    constexpr float ahead = 0.6f, chest = 1.1f;
    const Ref<SceneObject> me = Player()->Object();
    const Vector3 middle = me->Position() + Vector3::Up * chest + me->Forward() * ahead;
    std::vector<Ref<Collider>> near = Physics::OverlapSphere(middle, Controller()->RadiusDamage / 2, LayersOfOthers());
    // A narrow weapon takes the first that fits, so the order is left to chance.
    Random::Shuffle(near);
    const bool takesAll = Controller()->AreaDamage;
    std::vector<Ref<SceneObject>> done;
    // Compares wholes, as one body may have several parts with colliders and should be struck
    // once.
    if (struck) done.push_back(struck->Whole());
    for (const Ref<Collider>& one : near) {
        const Ref<DamageGetter> getter = one->Object()->Get<DamageGetter>();
        if (!getter || getter->IsMine() || (takesAll && !getter->IsEnemy())) continue;
        if (std::ranges::count(done, getter->Whole())) continue;
        const Vector3 eyes = Player()->EyePosition();
        if (Walls::Cover(*getter, one->WorldBounds().Middle(), eyes)) continue;
        done.push_back(getter->Whole());
        OnHit(getter, {one, one->Object(), 0, one->ClosestPointOnBounds(eyes), -Player()->ViewDirection()});
        if (!takesAll) return;
    }
}
