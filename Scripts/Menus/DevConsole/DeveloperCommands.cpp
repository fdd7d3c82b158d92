/*
 * Small commands for trying out matches, rooms and skins in a development run. Those for
 * ammunition and speed go through IsPlaying, which also wants the player to have a body; the
 * others look at the match, the rooms or the account. When its condition isn't met, a command
 * returns without a message.
 */
#include "DeveloperCommands.h"

#include "Ammo.h"
#include "BattleRoyaleController.h"
#include "Currency.h"
#include "DebugKD.h"
#include "GameMode.h"
#include "Life.h"
#include "PlayerSpeedController.h"
#include "PrefsControl.h"
#include "RoomValues.h"
#include "TestParams.h"
#include "UserData.h"
#include "UserSkins.h"
#include "WeaponData.h"

static bool IsPlaying() { return TestParams::IsDevelopment && Life::Mine().body; }

void DeveloperCommands::AddAmo() {
    if (!IsPlaying()) return;
    for (const std::string& weapon : WeaponData::Instance().GetAllActiveWeapons()) Ammo::AddHalfAmmo(weapon);
}
void DeveloperCommands::PrintSpeedInfo() {
    if (IsPlaying()) DebugKD::Log(PlayerSpeedController::Print(), true);
}
void DeveloperCommands::DisconnectAll() {
    const Ref<BattleRoyaleController>& match = BattleRoyaleController::instance;
    // Outside a battle royale there is no controller, and nothing is ended.
    if (TestParams::IsDevelopment && match) match->ForceCompleteMatch();
}

void DeveloperCommands::CloseRoom() {
    if (!TestParams::IsDevelopment) return;
    // This is the property that ListBRRooms reads back as invisible.
    RoomValues::SetRoomBool("Invis", true, false);
    Relay::ShowRoom(false);
}
void DeveloperCommands::ListBRRooms() {
    for (const RelayRoom& room : Relay::Rooms()) {
        if (room.properties.Get<int32_t>("Mode") != int32_t(GameMode::BattleRoyale)) continue;
        // A room that never set the property counts as visible.
        const bool isInvisible = room.properties.Get<bool>("Invis").value_or(false);
        DebugKD::LogErrorFormat("BR ROOM players {0} invisible {1}", room.playerCount, isInvisible);
    }
}

void DeveloperCommands::ResetRoyaleTags() {
    if (TestParams::IsDevelopment) Currency::RoyaleTags->SetUserBalance(0);
}
void DeveloperCommands::SetupGender() {
    if (!TestParams::IsDevelopment) return;
    // Gender true gives 2, otherwise 1; a draw other than 0 adds 2. So one gender gets skin 2 or
    // 4, the other 1 or 3.
    const std::string skin = UserSkins::GetUglyNameById((UserData::Gender ? 2 : 1) + (Random::Between(0, 2) ? 2 : 0));
    // Added first, so that he owns the skin he then puts on.
    UserSkins::AddSkin(skin);
    UserSkins::Equip(skin);
}
void DeveloperCommands::SetStartPrefs() {
    if (!TestParams::IsDevelopment) return;
    PrefsControl::SetDefaultSettings();
    SetupGender();
}
