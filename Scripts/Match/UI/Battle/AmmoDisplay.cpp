/*
 * After the updates of a frame it reads the player's weapon anew, shows or hides the pad, writes
 * both counts and tells Warn whether they run low.
 */
#include "AmmoDisplay.h"

#include "PlayerManager_2.h"
#include "Weapon.h"

void AmmoDisplay::OnAfterUpdates() {
    constexpr float few = 0.2f;  // of all that it takes
    const Ref<PlayerManager_2> player = PlayerManager_2::Mine();
    const Ref<Weapon> weapon = player ? player->currWeapon : nullptr;
    const bool isArmed = weapon && weapon->IsArmed;
    const bool isShown = isArmed && weapon->Controller()->NeedAmmoDisplay && weapon->Controller()->AmmoMax != -1;
    pad_ammo->SetActive(isShown);
    if (!isShown) return;
    const int loaded = weapon->AmmoInClip(), carried = weapon->AmmoAll();
    txt_ammo->SetText(std::to_string(loaded));
    _carried->SetText("/ " + std::to_string(carried));
    // With an AmmoMax of 90 and a clip of 30 it warns from 24 rounds down.
    Warn(float(loaded + carried) <= few * float(weapon->Controller()->AmmoMax + weapon->Controller()->ClipSize));
}

void AmmoDisplay::Warn(bool needWarning) {
    // The first call after a warning still passes, to put back colour and size; later ones have
    // nothing to do.
    if (!needWarning && !_warns) return;
    if (std::exchange(_warns, needWarning) != needWarning)
        txt_ammo->SetColor(needWarning ? Color{1, 0, 0, 1} : Color::White);
    const auto wave = std::sin(Time::Now() * _ammoScalingSpeed);
    const float size = needWarning ? _ammoScalingDefScale + _ammoScalingSinCoef * wave : 1;
    txt_ammo->Object()->SetLocalScale({size, size, 1});
}
