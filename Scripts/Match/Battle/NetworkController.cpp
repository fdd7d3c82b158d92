#include "NetworkController.h"

#include "AnalyticsManager.h"
#include "ArmorController.h"
#include "Events.h"
#include "GlobalVariables.h"
#include "ModeController.h"
#include "PlayerManager_2.h"
#include "PrefsControl.h"
#include "UserData.h"
#include "WeaponData.h"

void NetworkController::OnCreated() {
    instance = this;
    AnalyticsManager::EventFirstMatches("BattleSceneOpen" + std::to_string(AnalyticsManager::GetMatchCount()));
    Relay::SetOffline(!ModeController::isOnline);
    Events::onReplay.Add({this, [] { SetDefeated(false); }});
    InitGlobalParams();
    CreatePlayer();
    Events::onMyPlayerDeath.Add({this, [] { SetDefeated(true); }});
}

void NetworkController::InitGlobalParams() { GlobalVariables::maxPlayerHealth = float(PrefsControl::GetHPbyLevel(UserData::Level)); }

void NetworkController::CreatePlayer() {
    if (ModeController::isOnline && !Relay::Room()) return;  // the way to the others was lost; DisconnectAFKController leads him back
    if (!ModeController::isBattleRoyale) WeaponData::Instance().FillWithFreeWeapons();
    const Pose place = FindRespown();
    const Ref<SceneObject> player =
        ModeController::isOnline ? Relay::Create("Player", {place.position, place.rotation}) : Copy("Player", At(place.position, place.rotation));
    ArmorController::Instance()->CalculateArmorBonus();  // what he wears counts from the start
    player->Get<PlayerManager_2>()->Rebirth(true);
}

void NetworkController::SetDefeated(bool state) {
    if (!instance) return;
    instance->CancelCalls("TellDefeated");
    if (state) instance->CallLater("TellDefeated", 1);
    else Relay::LocalPlayer()->SetProperties({{"Defeated", false}});
}
