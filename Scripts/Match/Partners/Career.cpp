/*
 * Raises the player's level, coins and gems to what the settings ask for, and lowers none of them.
 * Reach writes the level and its experience first, then picks a skin and two things to fall with
 * from what the level opens, and at last pays blueprints for the levels gained.
 */
#include "Career.h"

#include "BattleRoyaleEquipData.h"
#include "BlueprintController.h"
#include "Currency.h"
#include "Dal/DAL/Api/UserAPI.h"
#include "Engine/Data/GameData.h"
#include "Engine/Maths/Random.h"
#include "Engine/Program/Setting.h"
#include "LevelController.h"
#include "UserData.h"
#include "UserSkins.h"

static const Setting<int> wantedLevel("Level", 0), wantedCoins("Coins", 0), wantedGems("Gems", 0);

void Career::Begin() {
    if (wantedLevel > 0) Reach(wantedLevel);
    const auto raise = [](const auto& currency, int wanted) {
        if (currency->GetUserBalance() < wanted) currency->SetUserBalance(wanted);
    };
    raise(Currency::Coins, wantedCoins);
    raise(Currency::Energy, wantedGems);
}

// One of the last that his level has opened.
static std::string Latest(const char* table, int level, const std::string& slot = "") {
    constexpr size_t choice = 4;
    std::vector<std::string> open;
    for (const std::string& key : GameData::Items(table))
        if (GameData::Whole(key, "LevelToOpen") <= level && GameData::Text(key, "Slot") == slot) open.push_back(key);
    // With ten open it is one of the last four in the order of the table, with fewer than four any
    // of them. With none open the name is empty.
    return open.empty() ? "" : open[open.size() - 1 - size_t(Random::Between(0, int(std::min(choice, open.size()))))];
}

// Two with each level, as packs hold them, and all upgrades that they pay.
static void GiveBlueprints(int levels) {
    constexpr int each = 2, levelsForRank = 5;
    BlueprintController& blueprints = BlueprintController::Instance();
    std::vector<BattleRoyale::Item*> given;
    for (int i = 0; i < each * levels; i++) {
        // Twelve levels give 24 blueprints: the first ten are drawn with 2 ranks, the next ten
        // with 3, the last four with 4.
        const int ranks = 2 + i / each / levelsForRank;
        BattleRoyale::Item* const item = blueprints.GetRewardBlueprint(Random::Between(0, ranks));
        // A draw may bring nothing; it is left out rather than repeated.
        if (item) given.push_back(item);
    }
    // Applied first, so that the upgrades below already count them.
    blueprints.ApplyReward(given);
    for (BattleRoyale::Item& item : blueprints.MyItemsData())
        while (item.Upgrade()) {
        }
}

void Career::Reach(int level) {
    // Read before the level is overwritten: from 5 to 12, seven levels are paid, which makes 14
    // blueprints.
    const int before = UserData::Level;
    if (before >= level || !LevelController::Find(level)) return;
    UserData::Level = uint8_t(level);
    DAL::Legacy::UserAPI::SetLevel(UserData::Level);
    Currency::Experience->SetUserBalance(LevelController::GetExpByLevel(level));
    const std::string skin = Latest("Skins", level);
    UserSkins::AddSkin(skin);
    UserSkins::Equip(skin);
    for (const char* slot : {"Fliers", "Lines"})
        BattleRoyaleEquipData::AddItem(BattleRoyaleEquipData::NumberOf(Latest("BR_TrailsMechanisms", level, slot)));
    GiveBlueprints(level - before);
}
