#include "PlayerHealth.h"

#include "Events.h"
#include "GlobalVariables.h"
#include "ModeController.h"
#include "PlayerManager_2.h"
#include "PlayerSuit.h"
#include "PropManager.h"
#include "ShowBloodyAngle.h"
#include "Weapon.h"

void PlayerHealth::Take(float damage, int playerId, const std::string& weapon) {
    if (_player->dead || dontDamage || _player->finished || GlobalVariables::playerHealth() <= 0) return;
    if (damage > 0 && ShowBloodyAngle::instance) ShowBloodyAngle::instance->StartBlood(Scenes::Find("Player" + std::to_string(playerId)));
    ApplyDamage(damage);
    if (GlobalVariables::playerHealth() <= 0) Die(weapon);
}

void PlayerHealth::ApplyDamage(float damage) {
    const float armor = GlobalVariables::playerArmor(), health = GlobalVariables::playerHealth();
    if (damage < 0) GlobalVariables::SetPlayerHealth(Clamp(health - damage, 0.f, GlobalVariables::maxPlayerHealth));
    else {
        const float taken = std::min(armor, damage);
        GlobalVariables::SetPlayerArmor(armor - taken);
        if (damage > taken) GlobalVariables::SetPlayerHealth(health - (damage - taken));
    }
    _player->hasArmorPoints = GlobalVariables::playerArmor() > 0;
    Events::onMyPlayerDamaged(damage);
}

// A weapon may name the way in which its victims fall.
static std::string FallOf(const std::string& weapon) {
    constexpr int usual = 7;
    const std::string fall = PropManager::GameDataGetString(weapon, "AnimationDeath");
    return fall.empty() || fall == "none" || fall == "Dead" || fall == "ExplosionDead" ? "Dead" + std::to_string(Random::Between(0, usual)) : fall;
}

void PlayerHealth::Die(const std::string& weapon) {
    _player->dead = true;
    GlobalVariables::isDead = true;
    _player->SetMoveDirection({});
    if (_player->currWeapon) _player->currWeapon->StopShootAnimation(), _player->currWeapon->TurnOffScope();
    _player->ShowBody();
    _player->playerSuit->animator->Set("is_dead", 1);
    _player->playerSuit->animator->CrossFade(FallOf(weapon), 0.1f);
    Events::OnMyPlayerDeath();
    _deathCoroutine = Start(DeathTimer());
}
Routine PlayerHealth::DeathTimer() {
    co_await Seconds(3);
    Events::OnMyPlayerDeathDelayed();
}

void PlayerHealth::Revive(float delay) {
    _deathCoroutine.Stop();
    _protection.Stop();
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
    co_await Seconds((ModeController::isTeamMode ? GOD_DURATION_TEAM_MODE : GOD_DURATION_DEATHMATCH_MODE) - delay);
    if (_shield) _shield->SetActive(false);
    dontDamage = false;
}
