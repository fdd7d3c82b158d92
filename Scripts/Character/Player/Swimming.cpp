/*
 * Decides in each frame whether a figure swims and rows, by how deep its position lies under
 * water; shooting or a scope stops the rowing.
 */
#include "Swimming.h"

#include "Engine/Drawing/Surroundings.h"
#include "PlayerEyes.h"
#include "PlayerManager_2.h"
#include "PlayerSuit.h"
#include "Weapon.h"

void Swimming::UseHands(float seconds) {
    _rowsAgain = Time::Now() + seconds;
    Row(false);
}
void Swimming::Row(bool rows) const {
    _player->playerSuit->animator->Set("rows", rows);
    if (_player->isMine()) Object()->Get<PlayerEyes>()->Arms()->Set("rows", rows);
}

void Swimming::OnFrame() {
    constexpr float deep = 1.1f;  // meters, up to his chest
    if (!_player->playerSuit) return;
    const bool swims = !_player->isFlying && Surroundings::OfScene().waterLevel - Object()->Position().y > deep;
    // Each frame of shooting moves _rowsAgain on, so he rows again a second after the last one.
    if (_player->isShoot || (_player->currWeapon && _player->currWeapon->IsScopeEnabled())) UseHands();
    _player->playerSuit->animator->Set("swims", swims);
    Row(swims && Time::Now() > _rowsAgain);
}
