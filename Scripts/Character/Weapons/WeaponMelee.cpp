#include "WeaponMelee.h"

#include "DamageGetter.h"
#include "PlayerManager_2.h"
#include "SightController.h"
#include "Walls.h"

Routine WeaponMelee::Strike() {
    constexpr float kick = 8, reach = 1.3f;  // of its distance
    ShootAnimation();
    co_await Seconds(Controller()->TimeToDamage);
    Player()->isShoot = false;
    if (SightController::instance) SightController::instance->OnShoot(kick);
    const std::optional<Hit> hit = Physics::Ray(Player()->EyePosition(), Player()->ViewDirection(), Controller()->AttackDistance * reach, LayersOfOthers());
    if (!hit) StrikeSomeoneNear();
    else if (const Ref<DamageGetter> getter = hit->object->Get<DamageGetter>()) Land(getter, *hit);
    else HitGround(*hit);
}

void WeaponMelee::Land(const Ref<DamageGetter>& getter, const Hit& hit) {
    Hurt(getter, hit);
    ArmorPerk::TellOf(Perk::Type::DareDevil);
}
void WeaponMelee::StrikeSomeoneNear() {
    constexpr float ahead = 0.6f, chest = 1.1f;
    const Ref<SceneObject> me = Player()->Object();
    std::vector<Ref<Collider>> near =
        Physics::OverlapSphere(me->Position() + Vector3::Up * chest + me->Forward() * ahead, Controller()->RadiusDamage / 2, LayersOfOthers());
    Random::Shuffle(near);
    for (const Ref<Collider>& one : near)
        if (const Ref<DamageGetter> getter = one->Object()->Get<DamageGetter>(); getter && !getter->IsMine()) {
            const Vector3 point = one->ClosestPointOnBounds(Player()->EyePosition());
            if (Walls::Cover(*getter, one->WorldBounds().Middle(), Player()->EyePosition())) continue;
            return Land(getter, {one, one->Object(), 0, point, -Player()->ViewDirection()});
        }
}
