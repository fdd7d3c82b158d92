/*
 * Brings armor to PlayerInit by two ways: the own player's from ArmorController when a word is
 * broadcast, the others' through WearClones.
 */
#include "ArmorOnPlayer.h"

#include "ArmorController.h"
#include "PlayerInit.h"
#include "PlayerManager_2.h"
#include "PlayerSpeedController.h"
#include "PlayerSuit.h"

void ArmorOnPlayer::OnCreated() {
    // The words concern this machine's player; if other characters listened, they would put on his
    // set too.
    if (_player->isMine()) Events::broadcastString.Add({this, &ArmorOnPlayer::CatchEvent});
}
void ArmorOnPlayer::CatchEvent(const std::string& word) {
    if (word == "WearArmor" || word == "WearArmorNow")
        Object()->Get<PlayerInit>()->WearArmor(ArmorController::Instance()->curSet());
    if (word == "ClearArmor") Object()->Get<PlayerInit>()->WearArmor({});
}

const ArmorSet& ArmorOnPlayer::CurSet() const { return _player->playerSuit->worn.armor; }
void ArmorOnPlayer::WearClones(
    const std::string& head, const std::string& body, const std::string& arms, const std::string& legs) {
    if (!_player->isMine()) Object()->Get<PlayerInit>()->WearArmor({head, body, arms, legs});
}

// Speed and jump are set anew each step, so a change in ArmorController acts without any word
// being sent.
void ArmorOnPlayer::OnPhysicsStep() {
    if (!_player->isMine()) return;
    PlayerSpeedController::SetMod(SpeedMods::ARMOR, ArmorController::Instance()->speedCoeff);
    _motor->baseHeight = ArmorController::Instance()->jumpCoeff;
}
