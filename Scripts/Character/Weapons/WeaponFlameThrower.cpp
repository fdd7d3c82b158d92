#include "WeaponFlameThrower.h"

#include "DamageGetter.h"
#include "PlayerManager_2.h"

void WeaponFlameThrower::ShootAnimation() {
    Player()->PlayInHands("Shoot");
    if (!_flame) _flame = Copy("Effects/" + Controller()->flash, FirePoint())->Get<Particles>();
    if (!_flame->IsPlaying()) _flame->Play();
}
void WeaponFlameThrower::Reload() {
    StopShootAnimation();
    WeaponCommon::Reload();
}
void WeaponFlameThrower::StopShootAnimation() {
    if (_flame) _flame->Stop();
    WeaponCommon::StopShootAnimation();
}

void WeaponFlameThrower::DoDamage() {
    constexpr float wide = 2.2f;
    const Vector3 middle = FirePoint()->Position() + Player()->ViewDirection() * Controller()->AttackDistance;
    std::vector<Ref<SceneObject>> burnt;
    for (const Ref<Collider>& one : Physics::OverlapSphere(middle, wide)) {
        const Ref<DamageGetter> getter = one->Object()->Get<DamageGetter>();
        if (!getter || std::ranges::count(burnt, getter->Whole())) continue;
        burnt.push_back(getter->Whole());
        Hurt(getter, {one, one->Object(), 0, one->WorldBounds().Middle(), {}});
    }
}
