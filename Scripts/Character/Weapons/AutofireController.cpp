/*
 * Holds the trigger for this machine's player while an enemy is in his sight. OnFrame asks
 * WeaponThatMay and SeesEnemy and fills _loading until the delay is over; when either says no, or
 * a sniper rifle's scope is off, it ends in Stop, which lets go and begins from 0.
 */
#include "AutofireController.h"

#include "ArmorPerk.h"
#include "ConfigurationValues.h"
#include "DamageGetter.h"
#include "Events.h"
#include "MenuController.h"
#include "PlayerManager_2.h"
#include "PlayerSettings.h"
#include "TestParams.h"
#include "Weapon.h"

void AutofireController::OnCreated() {
    LoadStateFromPrefs();
    AutoFireDelay = ConfigurationValues::GetValue<float>("AutoFireDelay");
    PlayerSettings::AutoFire.onChange.Add({this, [] { LoadStateFromPrefs(); }});
    Events::onMyPlayerDeath.Add({this, [] { LoadStateFromPrefs(); }});
    Events::onWeaponAmmoChanged.Add({this, [this](const std::string&) { BeginAnew(); }});
    Events::onWeaponChanged.Add({this, [this](const std::string&) { Stop(); }});  // the ring was that of the one before
}
void AutofireController::LoadStateFromPrefs() { activated = PlayerSettings::AutoFire; }
void AutofireController::SaveStateToPrefs(bool on) { PlayerSettings::AutoFire = on; }

Ref<Weapon> AutofireController::WeaponThatMay() {
    const Ref<PlayerManager_2> me = PlayerManager_2::Mine();
    if (!activated || !me || me->dead() || MenuController::IsAnyOpened()) return {};
    const Ref<Weapon> weapon = me->currWeapon;
    return weapon && weapon->IsArmed && weapon->autoFire ? weapon : nullptr;
}

bool AutofireController::SeesEnemy(const Weapon& weapon) {
    constexpr float reach = 3;  // of an arm with something in it
    const PlayerManager_2& player = *weapon.Player();
    if (!Camera::Main()) return false;
    const float range = weapon.Range();
    // Over the shoulder the eye is farther off than a knife reaches.
    const bool fromBody =
        weapon.Controller()->AttackDistance < reach && player.camera_mode == PlayerManager_2::ThirdPerson;
    const Ray sight = fromBody ? Ray{player.EyePosition(), player.ViewDirection()} : weapon.Sight();
    // With a range of 2 it looks 2.8 far along the weapon's sight, or 2.3 from the body; with 50
    // along the sight it stays 50.
    const float length = range + (fromBody ? 0.3f : range < reach ? 0.8f : 0);
    const std::optional<Hit> hit = weapon.Meets(sight, length);
    const Ref<DamageGetter> getter = hit ? hit->object->Get<DamageGetter>() : nullptr;
    return getter && getter->IsEnemy();
}

void AutofireController::OnFrame() {
    constexpr float sniperDelay = 1;
    const Ref<Weapon> weapon = WeaponThatMay();
    const bool isSniper = weapon && weapon->Controller()->IsSniperScope;
    if (!weapon || (isSniper && !weapon->IsScopeEnabled()) || !SeesEnemy(*weapon)) return Stop();
    // A coefficient of 1.25 would fill a sniper rifle's second in 0.8.
    _loading += Time::Delta() * (isSniper ? ArmorPerk::GetCoef(Perk::Type::FastEye) : 1);
    const float delay = isSniper ? sniperDelay : AutoFireDelay;
    // Written in both cases, and it stays held from frame to frame until _loading is put back to
    // 0.
    const bool fires = weapon->Player()->trigger.isHeldForHim = _loading >= delay;
    if (isSniper || TestParams::IsShowRifleLoading) onSniperLoading(fires ? 0 : _loading / delay);
}

// A sniper rifle has shot.
void AutofireController::BeginAnew() {
    // Other weapons keep their _loading when the ammo changes, or each round would cost the delay
    // again.
    const Ref<Weapon> weapon = WeaponThatMay();
    if (weapon && weapon->Controller()->IsSniperScope) Stop();
}
void AutofireController::Stop() {
    if (const Ref<PlayerManager_2> me = PlayerManager_2::Mine()) me->trigger.isHeldForHim = false;
    // Stop runs in each frame without a target, so the event goes out only when there was
    // something to take back. That has to be asked before _loading is cleared.
    if (_loading > 0) onSniperLoading(0);
    _loading = 0;
}
