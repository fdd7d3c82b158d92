/*
 * Takes a grenade into the hand on the press and fires one shot on the release. The cost is tied
 * to neither: it is booked when the ammo event reports a smaller clip than the one remembered in
 * _clip, so a press that ends without a throw spends nothing.
 */
#include "ConsumableWeaponController.h"

#include "Ammo.h"
#include "CarriedConsumables.h"
#include "Events.h"
#include "PlayerManager_2.h"
#include "WeaponCommon.h"
#include "WeaponData.h"

ConsumableWeaponController::ConsumableWeaponController(int consumableId, int numUse)
    : AbstractConsumableController(consumableId, numUse, "ConsumablesWeaponLimit") {
    Events::onWeaponAmmoChanged.Add({this, &ConsumableWeaponController::CountThrow});
}

bool ConsumableWeaponController::IsInHand() const {
    const Ref<PlayerManager_2> player = PlayerManager_2::Mine();
    return player && !player->dead() && player->currWeapon && player->currWeapon->IsArmed &&
        player->currWeapon->Object()->Name() == _item;
}

void ConsumableWeaponController::OnButtonDown() {
    const Ref<PlayerManager_2> player = PlayerManager_2::Mine();
    if (_isUsing || !CanApply() || !player || player->dead()) return;
    player->WeaponName(_item);
    Ammo::AddHalfAmmo(_item);
    // Read after the ammo was added, so that CountThrow compares with the full clip and the added
    // rounds can't hide a throw.
    _clip = Ammo::clipCounts[_item];
    _isUsing = true;
}

// Unless another one was chosen meanwhile.
void ConsumableWeaponController::OnButtonUp() {
    if (_isUsing && IsInHand()) PlayerManager_2::Mine()->currWeapon->Object()->Get<WeaponCommon>()->ShootOnce();
}
void ConsumableWeaponController::PutAway() {
    if (!_isUsing || !_clip || !IsInHand()) return;
    // A shot that is on its way still needs the grenade in the hand.
    if (PlayerManager_2::Mine()->currWeapon->Object()->Get<WeaponCommon>()->IsAboutToShoot()) return;
    _isUsing = false;
    WeaponData::onSelect(WeaponData::Instance().LastSlot);
}

// A reload writes the clip too, and costs nothing.
void ConsumableWeaponController::CountThrow(const std::string& weapon) {
    if (weapon != _item) return;
    // From 1 to 0 is a throw and spends one; from 0 to 1 just renews the remembered number.
    const int before = std::exchange(_clip, Ammo::clipCounts[_item]);
    if (_clip >= before) return;
    CarriedConsumables::Instance().Spend(_consumableId);
    CountUse();
}
