#include "ArmorOnPlayer.h"

#include "ArmorController.h"
#include "ArmorWearer.h"
#include "PlayerManager_2.h"
#include "PlayerSpeedController.h"
#include "PlayerSuit.h"

void ArmorOnPlayer::OnFirstRun() {
    if (!_player->isMine()) return;
    Events::broadcastString.Add({this, &ArmorOnPlayer::CatchEvent});
    ArmorController::Instance()->BeginBattle();
    UpdateArmor();
}

void ArmorOnPlayer::CatchEvent(const std::string& word) {
    if (word == "Replay" && ArmorController::Instance()->ArmorChanged()) ArmorController::Instance()->ApplyNewSet();
    if (word == "Replay" || word == "WearArmor" || word == "WearArmorNow") UpdateArmor();
    if (word == "ClearArmor") WearArmor({});
}

void ArmorOnPlayer::UpdateArmor() {
    const ArmorSet& set = ArmorController::Instance()->curSet();
    WearArmor(set);
    Object()->Get<NetworkView>()->Call("WearClones", NetworkView::Target::Others, {set.setHead, set.setBody, set.setArms, set.setLegs});
}
void ArmorOnPlayer::WearClones(const std::string& head, const std::string& body, const std::string& arms, const std::string& legs) {
    if (!_player->isMine()) WearArmor({head, body, arms, legs});
}

void ArmorOnPlayer::WearArmor(const ArmorSet& set) {
    _curSet = set;
    _player->playerSuit->Object()->GetOrAdd<ArmorWearer>()->WearArmor(set);
    if (_player->isMine()) _arms->GetOrAdd<ArmorWearer>()->WearArmor(set);
    _player->ShowBody();
}

void ArmorOnPlayer::OnPhysicsStep() {
    if (!_player->isMine()) return;
    PlayerSpeedController::SetMod(SpeedMods::ARMOR, ArmorController::Instance()->speedCoeff);
    _motor->baseHeight = ArmorController::Instance()->jumpCoeff;
}
