/*
 * Puts the game's shared state back to one fixed player with one fixed last match.
 * PanelSample::Show calls it before each panel, so what one panel changed in these values doesn't
 * carry over to the next.
 */
#include "PanelPlayer.h"

#include "AchievementController.h"
#include "ArmorController.h"
#include "BattleResults.h"
#include "ConfigLoader.h"
#include "DateManager.h"
#include "Engine/Data/StoredSettings.h"
#include "Engine/Maths/Random.h"
#include "GPGManager.h"
#include "GameMode.h"
#include "MarathonPosition.h"
#include "PanelTables.h"
#include "ServerCopy.h"
#include "SoftTaskController.h"
#include "UserData.h"
#include "WeaponData.h"

void BeginPanelPlayer() {
    // The same seed each time makes random choices repeat from run to run.
    Random::Seed(0);
    // Comes before the change to ConfigData, which the first call fills from the configuration.
    LoadPanelTables();
    ConfigLoader::ConfigData["PromoDailyGiftsAndroid"] = "0";  // he has had that of today
    GPGManager::SignOut();
    AchievementController::instance.reset();
    SignInNowhere(128440);
    ServerCopy::PretendLoaded();
    StoredSettings::Account().Set("IsNameEntered", true);
    StoredSettings::Account().Delete("SoftTaskData");
    SoftTasks::SoftTaskController::ReloadAll();
    WeaponData::Instance().SetEmptyInventory();
    // Show has just cleared the scene, so these two are made anew each time.
    SceneObject::Make("Armor")->Add<ArmorController>();
    SceneObject::Make("Dates")->Add<DateManager>();
    SoftTasks::MarathonPosition::Set({});
    UserData::Name = "Juniper";
    UserData::Level = 17;
    UserData::Score = 620;
    UserData::Coins = 2480;
    UserData::Energy = 135;
    BattleResults::LastGameMode = GameMode::None;
    BattleResults::Place = 4;
    BattleResults::PlayersOnStart = 16;
    BattleResults::Kills = 6;
    BattleResults::Built = 14;
    BattleResults::Mined = 23;
    BattleResults::Reward = {6, 38};
    BattleResults::Boost = {2, 5};
    // The list outlives a panel and would otherwise grow by five players with each call.
    BattleResults::Players.clear();
    const std::tuple<const char*, int, int> all[] = {
        {"Marlow", 19, 7},
        {"Juniper", 16, 9},
        {"Captain Longsplice", 11, 4},
        {"Brine", 11, 12},
        {"Wick", 0, 14},
    };
    for (const auto& [name, kills, deaths] : all) {
        const auto player = BattleResults::Players.emplace_back(std::make_shared<VirtualPlayer>());
        // The row with the player's own name gets the Id "-1", so that name has to match
        // UserData::Name above.
        player->Id = name == UserData::Name ? "-1" : name;
        player->Nickname = name;
        player->Kills = kills;
        player->Deaths = deaths;
    }
}
