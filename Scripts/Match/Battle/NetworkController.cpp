#include "NetworkController.h"

#include "AnalyticsManager.h"
#include "ArmorController.h"
#include "Events.h"
#include "Life.h"
#include "ModeController.h"
#include "ModeRules.h"
#include "PlayerManager_2.h"
#include "PlayerTeam.h"
#include "PrefsControl.h"
#include "StartEquipment.h"
#include "UserData.h"
#include "WeaponData.h"

void NetworkController::OnCreated() {
    instance = this;
    AnalyticsManager::EventFirstMatches("BattleSceneOpen" + std::to_string(AnalyticsManager::GetMatchCount()));
    Relay::SetOffline(!ModeController::isOnline);
    Events::onReplay.Add({this, &NetworkController::OnReplay});
    InitGlobalParams();
    CreatePlayer();
    Events::onMyPlayerDeath.Add({this, [] { SetDefeated(true); }});
}

void NetworkController::OnReplay() {
    SetDefeated(false);
    if (ModeController::isOnline && !ModeController::Rules().gathersAll) _keepingApart = Start(KeepApart());
}

void NetworkController::InitGlobalParams() {
    Life::Mine().mostHealth = float(PrefsControl::GetHPbyLevel(UserData::Level));
}

void NetworkController::CreatePlayer() {
    // The way to the others was lost; DisconnectAFKController leads him back.
    if (ModeController::isOnline && !Relay::Room()) return;
    if (ModeController::Rules().bringsNothing) Object()->Add<StartEquipment>();
    else WeaponData::Instance().FillWithFreeWeapons();
    PlayerTeam::EvenOut();  // somebody may have gone while the map was loading
    const Pose place = FindRespown();
    const Ref<SceneObject> player = ModeController::isOnline ? Relay::Create("Player", {place.position, place.rotation})
                                                             : Copy("Player", At(place.position, place.rotation));
    ArmorController::Instance()->CalculateArmorBonus();  // what he wears counts from the start
    player->Get<PlayerManager_2>()->Rebirth(true);
}

// The others come into his game only after him, each a moment later at the
// place where he is by now. So nobody was to be seen when this player got his.
Routine NetworkController::KeepApart() {
    constexpr int looks = 10;
    constexpr float pause = 0.1f;  // seconds
    constexpr float step = 1.5f;   // meters: bodies push each other, but from there on he has gone by himself
    const Ref<PlayerManager_2> me = PlayerManager_2::Mine();
    Vector3 begun = me->Object()->Position();
    for (int i = 0; i < looks; i++) {
        co_await Seconds(pause);
        if (!me || me->dead() || Vector3::Distance(me->Object()->Position(), begun) > step) co_return;
        if (!Respawn::IsTaken(begun)) continue;
        me->GoToStart();
        begun = me->Object()->Position();
    }
}

void NetworkController::SetDefeated(bool state) {
    if (!instance) return;
    instance->CancelCalls("TellDefeated");
    if (state) instance->CallLater("TellDefeated", 1);
    else Relay::LocalPlayer()->SetProperties({{"Defeated", false}});
}
