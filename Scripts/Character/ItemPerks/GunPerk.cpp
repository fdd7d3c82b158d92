/*
 * Connects a weapon's ability with what happens and makes it seen and heard. Kills and changes of
 * ammunition arrive as events and are passed on only if they concern this perk, while hits come in
 * through OnDealDamage. Arming puts a shining material on the models of the weapon in hand; SetFx
 * drives its brightness, and disarming takes material and bonuses back.
 */
#include "GunPerk.h"

#include "DamageGetter.h"
#include "Engine/Routines/LastingWork.h"
#include "Events.h"
#include "PlayerAttackController.h"
#include "PlayerManager_2.h"
#include "PlayerSpeedController.h"
#include "TestParams.h"
#include "Weapon.h"

GunPerk::GunPerk(Type type) : Perk(type) {
    Events::OnPlayerKill.Add({this, &GunPerk::HearOfKill});
    Events::onWeaponAmmoChanged.Add({this, &GunPerk::HearOfAmmo});
}
GunPerk& GunPerk::GetByGunName(const std::string& weapon) {
    // A forced perk replaces that of any named weapon; an empty name still goes by its table.
    const bool isForced = TestParams::ForceGunPerk > 0 && !weapon.empty();
    return isForced ? Get(Type(TestParams::ForceGunPerk)) : PerkList<GunPerk>::Of(weapon);
}
void GunPerk::HearOfKill(
    const std::shared_ptr<VirtualPlayer>& killer, const std::shared_ptr<VirtualPlayer>&, const std::string& weapon) {
    // The weapon that killed decides, not the one in hand, and this perk must still be armed.
    if (IsArmed() && killer->IsMyPlayer() && GetByGunName(weapon).type == type) OnKill();
}
void GunPerk::HearOfAmmo(const std::string& weapon) {
    if (const Ref<Weapon> gun = MyGun(); IsArmed() && gun && gun->Object()->Name() == weapon) OnAmmoChanged(*gun);
}
void GunPerk::OnDealDamage(const Hit& hit, float damage, const Ref<DamageGetter>& getter) {
    if (getter->IsEnemy()) OnHitEnemy(hit, damage, getter);
}

Ref<Weapon> GunPerk::MyGun() {
    const Ref<PlayerManager_2> me = PlayerManager_2::Mine();
    return me ? me->currWeapon : nullptr;
}

// --- How one sees and hears that it works
void GunPerk::OnArmed() {
    _shine = Material::Load("PerkMaterials/" + Name());
    // Needs _shine to be loaded already, and starts the weapon dark.
    SetFx(0);
    if (_shine && MyGun()) _wearing = MyGun()->Object()->GetAllBelow<Model>();
    for (const Ref<Model>& model : _wearing) model->SetMaterial(_shine);
}
void GunPerk::OnDisarmed() {
    infiniteBullets = false;
    // Or the grenade that he takes next would have them.
    PlayerAttackController::RemoveModsContains("GUN_PERK");
    PlayerSpeedController::RemoveModsContains("GUN_PERK");
    _flash.Stop();
    // The weapon may be gone before its perk is disarmed, so each model is checked.
    for (const Ref<Model>& model : std::exchange(_wearing, {}))
        if (model) model->SetMaterial({});
}

// A clear rise is heard, but not each of many hits.
void GunPerk::SetFx(float power) {
    constexpr float clear = 0.25f;
    // Starting from 0, powers of 0.1 and 0.2 are silent and 0.3 is heard; the next sound then
    // needs 0.55. When the power falls, _heard falls with it, so a new rise counts from there.
    if (power >= _heard + clear) {
        Tell();
        _heard = power;
    }
    _heard = std::min(_heard, power);
    if (_shine) _shine.SetFloat("_VfxValue", power);
}
void GunPerk::FireFxOnce() {
    if (!IsArmed()) return Tell();  // what was shot before has arrived
    // Otherwise two flashes would set the brightness in turn. One restarted while the power is
    // still above 0.75 makes no new sound.
    _flash.Stop();
    _flash = LastingWork::Start(Flash());
}
Routine GunPerk::Flash() {
    constexpr float seconds = 2;
    for (float left = seconds; left > 0; left -= Time::RealDelta()) {
        SetFx(left / seconds);
        co_await NextFrame();
    }
    SetFx(0);
}
