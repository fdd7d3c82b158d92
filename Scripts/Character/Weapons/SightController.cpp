/*
 * Sets the distance of the crosshair's bars from the weapon's spread plus a kick that dies down
 * over time. The kicks arrive through Weapon::onRecoil.
 */
#include "SightController.h"

#include "Engine/Interface/Widget.h"
#include "PlayerManager_2.h"
#include "Weapon.h"

void SightController::OnCreated() {
    instance = this;
    Weapon::onRecoil.Add({this, &SightController::OnShoot});
}
void SightController::OnAfterUpdates() {
    const Ref<PlayerManager_2> me = PlayerManager_2::Mine();
    const Ref<Weapon> weapon = me ? me->currWeapon : nullptr;
    if (weapon) gunSpread = weapon->Spread();
    Object()->Get<Widget>()->SetAlpha(me && me->isFlying ? 0 : 1);
    // A spread of 20 with a kick of 4 left gives 10 + 4 = 14. Spreads below 6 count as 6, so the
    // bars never close up.
    const float away = Clamp(gunSpread * 0.5f, 3.f, 999.f) + _diffuse;
    _diffuse = std::max(0.f, _diffuse - diffuseCooldownSpeed * Time::Delta());
    for (const Ref<SceneObject>& bar : {upSight, leftSight, rightSight, bottomSight})
        bar->SetActive(!weapon || !weapon->IsBehindSight());
    if (std::exchange(_away, away) == away) return;
    upSight->SetLocalPosition({0, away, 0});
    bottomSight->SetLocalPosition({0, -away, 0});
    leftSight->SetLocalPosition({-away, 0, 0});
    rightSight->SetLocalPosition({away, 0, 0});
}
