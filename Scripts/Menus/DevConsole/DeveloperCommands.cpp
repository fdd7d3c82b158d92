#include "DeveloperCommands.h"

#include "Ammo.h"
#include "BattleRoyaleController.h"
#include "Currency.h"
#include "DebugKD.h"
#include "GameMode.h"
#include "GlobalVariables.h"
#include "PlayerSpeedController.h"
#include "PrefsControl.h"
#include "RoomValues.h"
#include "UserData.h"
#include "UserSkins.h"
#include "WeaponData.h"

static bool IsPlaying() { return GlobalVariables::debug && GlobalVariables::myPlayer; }

void DeveloperCommands::AddAmo() {
    if (!IsPlaying()) return;
    for (const std::string& weapon : WeaponData::Instance().GetAllActiveWeapons()) Ammo::AddHalfAmmo(weapon);
}
void DeveloperCommands::PrintSpeedInfo() {
    if (IsPlaying()) DebugKD::Log(PlayerSpeedController::Print(), true);
}
void DeveloperCommands::DisconnectAll() {
    const Ref<BattleRoyaleController>& match = BattleRoyaleController::instance;
    if (GlobalVariables::debug && match) match->ForceCompleteMatch();
}

void DeveloperCommands::CloseRoom() {
    if (!GlobalVariables::debug) return;
    RoomValues::SetRoomBool("Invis", true, false);
    Relay::ShowRoom(false);
}
void DeveloperCommands::ListBRRooms() {
    for (const RelayRoom& room : Relay::Rooms())
        if (room.properties.Get<int32_t>("Mode") == int32_t(GameMode::BattleRoyale))
            DebugKD::LogErrorFormat("BR ROOM players {0} invisible {1}", room.playerCount, room.properties.Get<bool>("Invis").value_or(false));
}

void DeveloperCommands::ResetRoyaleTags() {
    if (GlobalVariables::debug) Currency::RoyaleTags->SetUserBalance(0);
}
void DeveloperCommands::SetupGender() {
    if (!GlobalVariables::debug) return;
    const std::string skin = UserSkins::GetUglyNameById((UserData::Gender ? 2 : 1) + (Random::Between(0, 2) ? 2 : 0));
    UserSkins::AddSkin(skin);
    UserSkins::Equip(skin);
}
void DeveloperCommands::SetStartPrefs() {
    if (!GlobalVariables::debug) return;
    PrefsControl::SetDefaultSettings();
    SetupGender();
}
