/*
 * Changes the player's armor and health and leads him through death and revival. Take filters a
 * hit, scales it, shows it and hands it to ApplyDamage; with no health left it goes on to Die,
 * else to the effects of the weapon. Negative damage heals along the same path, without blood or
 * flinching. Die starts the fall, the death camera and a timer for the delayed event, which Revive
 * stops before it begins a span without damage.
 */
#include "PlayerHealth.h"

#include "ArmorPerk.h"
#include "DamageEffectsController.h"
#include "Events.h"
#include "FollowKiller.h"
#include "GlobalVariables.h"
#include "ModeController.h"
#include "PlayerManager_2.h"
#include "PlayerSuit.h"
#include "PropManager.h"
#include "ShowBloodyAngle.h"
#include "Weapon.h"

void PlayerHealth::Take(float damage, int playerId, const std::string& weapon) {
    // While dontDamage is set, healing is refused too.
    if (_player->dead || dontDamage || _player->finished || GlobalVariables::playerHealth() <= 0) return;
    if (damage > 0) damage *= ArmorPerk::GetFullDamageCoef(weapon);
    if (damage == 0) return;  // it glanced off
    Ref<SceneObject> attacker = Scenes::Find("Player" + std::to_string(playerId));
    if (attacker == _player->Object()) attacker = nullptr;  // the storm and falls say so
    if (damage > 0) {
        if (ShowBloodyAngle::instance) ShowBloodyAngle::instance->StartBlood(attacker);
        // Comes before ApplyDamage, so that armor still counts for the hit that uses it up.
        Flinch(WayTo(attacker), GlobalVariables::playerArmor() > 0);
    }
    ApplyDamage(damage);
    if (GlobalVariables::playerHealth() <= 0) return Die(weapon, attacker);
    Object()->Get<DamageEffectsController>()->CheckEffects(playerId, weapon);
}

// As the character sees it, 1 long; zero when there is nobody.
Vector3 PlayerHealth::WayTo(const Ref<SceneObject>& attacker) const {
    return attacker ? _player->Object()->DirectionToLocal(attacker->Position() - _player->Object()->Position()).Normalized() : Vector3();
}

// One hears what took it: armor or flesh.
void PlayerHealth::Flinch(const Vector3& from, bool armored) const {
    _player->playerSuit->animator->Trigger(from.z < 0 ? "HitBack" : "HitFront");
    Sounds::Play(Sound::Find(armored ? "weapons/hit/metal" : "body/hurt"));
}

void PlayerHealth::ApplyDamage(float damage) {
    const float armor = GlobalVariables::playerArmor(), health = GlobalVariables::playerHealth();
    // Damage is negative here, so subtracting it adds: 90 health and -25 make 115, cut to 100 if
    // that is the maximum.
    if (damage < 0) GlobalVariables::SetPlayerHealth(Clamp(health - damage, 0.f, GlobalVariables::maxPlayerHealth));
    else {
        // Armor takes what it can and health the rest: 30 armor and 50 damage leave no armor and
        // take 20 from health.
        const float taken = std::min(armor, damage);
        GlobalVariables::SetPlayerArmor(armor - taken);
        if (damage > taken) GlobalVariables::SetPlayerHealth(health - (damage - taken));
    }
    _player->hasArmorPoints = GlobalVariables::playerArmor() > 0;
    Events::onMyPlayerDamaged(damage);
}

// A weapon may name the way in which its victims fall. Else they fall the way they were pushed, and blasts throw them back.
static std::string FallOf(const std::string& weapon, const Vector3& from) {
    static const std::vector<std::string> backward{"Dead0", "Dead6"}, forward{"Dead1", "Dead5"}, aside{"Dead2", "Dead3"};
    const std::string fall = PropManager::GameDataGetString(weapon, "AnimationDeath");
    if (fall == "ExplosionDead") return "Dead4";
    // Another name is used as it stands; an empty one, "none" and "Dead" leave the choice to the
    // direction.
    if (!fall.empty() && fall != "none" && fall != "Dead") return fall;
    // An attacker 45 degrees off the front has a z of 0.71, so the victim falls backward. Below
    // 0.6 he falls aside, and so he does when there is no attacker and the direction is zero.
    const std::vector<std::string>& falls = std::abs(from.z) < 0.6f ? aside : from.z > 0 ? backward : forward;
    return falls[size_t(Random::Between(0, int(falls.size())))];
}

void PlayerHealth::Die(const std::string& weapon, const Ref<SceneObject>& killer) {
    // Set first: Take turns away further hits by it, and the death camera moves only while it is
    // set.
    _player->dead = true;
    GlobalVariables::isDead = true;
    _player->SetMoveDirection({});
    if (const Ref<Weapon>& weaponInHand = _player->currWeapon) {
        weaponInHand->StopAll();  // what was begun doesn't land
        weaponInHand->StopShootAnimation();
        weaponInHand->TurnOffScope();
    }
    _player->ShowBody();
    _player->playerSuit->animator->Set("is_dead", 1);
    _player->playerSuit->animator->CrossFade(FallOf(weapon, WayTo(killer)), 0.1f);
    Sounds::Play(Sound::Find("body/death"));
    if (_afterDeath) _afterDeath->Begin(killer);
    Events::OnMyPlayerDeath();
    _deathCoroutine = Start(DeathTimer());
}
Routine PlayerHealth::DeathTimer() {
    co_await Seconds(3);
    Events::OnMyPlayerDeathDelayed();
}

void PlayerHealth::Revive(float delay) {
    // Otherwise a revival within three seconds would still be followed by the delayed death event.
    _deathCoroutine.Stop();
    _protection.Stop();
    Object()->Get<DamageEffectsController>()->StopEffects();
    if (_player->isMine()) {
        GlobalVariables::isDead = false;
        GlobalVariables::SetPlayerHealth(GlobalVariables::maxPlayerHealth);
        GlobalVariables::SetPlayerArmor(GlobalVariables::maxPlayerArmor);
    }
    _protection = Start(TempGodMode(delay));
}
Routine PlayerHealth::TempGodMode(float delay) {
    co_await Seconds(delay);
    dontDamage = true;
    if (_shield) _shield->SetActive(true);
    // The duration counts from the revival, not from the shield: of 5 seconds with a delay of 1,
    // the shield gets 4.
    co_await Seconds((ModeController::isTeamMode ? GOD_DURATION_TEAM_MODE : GOD_DURATION_DEATHMATCH_MODE) - delay);
    if (_shield) _shield->SetActive(false);
    dontDamage = false;
}
