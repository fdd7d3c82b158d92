/*
 * Adapts the grenade launcher to things thrown by hand: the model is hidden when no ammo is left,
 * and the weapon then changes by itself.
 */
#include "WeaponThrown.h"

#include "PlayerManager_2.h"
#include "WeaponData.h"

void WeaponThrown::FrameUpdate() {
    WeaponCommon::FrameUpdate();
    Object()->Child("Model")->SetActive(!Player()->IsNoAmmo());
    if (IsArmed && IsEmpty() && !Player()->trigger.IsResting()) WeaponData::CheckAutoChangeWeapon(Object()->Name());
}
Vector3 WeaponThrown::Hand() const { return Player()->EyePosition() + Player()->ViewDirection() * 0.4f; }
bool WeaponThrown::IsPulled() const { return WeaponGrenade::IsPulled() && !Player()->trigger.IsFromBefore(); }
void WeaponThrown::Shoot() {
    Trigger& trigger = Player()->trigger;
    // A shot asked through ShootOnce can come without a new press.
    if (!trigger.IsFromBefore()) trigger.Spend();  // the weapon that comes back after it wants a press of its own
    WeaponGrenade::Shoot();
}
