/*
 * Checks the quests: what each kind counts, how its title reads, which pad it leads to, which
 * quests are listed, and how they are stored and paid. Most tests build quests with A, which hands
 * them out as their base class, so that different kinds fit into one table of cases. Progress goes
 * in through AddProgress as a number and a list of values, and each kind decides for itself what
 * they mean. The fixture collects the messages shown on the way. Tests that need titles or lists
 * load the panel tables first.
 */
#include <set>

#include "BattleRoyaleEquipData.h"
#include "ConfigLoader.h"
#include "ConfigurationValues.h"
#include "Engine/Data/GameData.h"
#include "Engine/Data/Localization.h"
#include "GameWorld.h"
#include "MenuEvents.h"
#include "MenuType.h"
#include "Messages.h"
#include "QuestKinds.h"
#include "SoftTaskList.h"
#include "Tools/Panels/PanelTables.h"
#include "UserArmors.h"
#include "UserData.h"
#include "UserMaps.h"
#include "WeaponData.h"

using namespace SoftTasks;
using ItemType = GetSpecificItem::ItemType;
using Task = SoftTask::Type;

struct QuestKinds : LoggedInWorld {
    std::vector<std::string> messages;

    QuestKinds() {
        Messages::onShow.Add({[this](const std::string& text, float) { messages.push_back(text); }});
    }
};

namespace {
    // What one call of AddProgress is given. The data may be left out or hold fewer values than a
    // quest looks for, and such a report must do no harm.
    struct Report {
        int number = 0;
        SoftTask::Data data = {};
    };
    struct RuleCase {
        const char* what;
        std::shared_ptr<SoftTask> quest;
        std::vector<Report> reports;
        // Where the quest stands after all its reports, with a goal of 10.
        int progress;
    };
    // The fields go to the constructor of the kind in their order. The result points to the base
    // class, which lets unlike quests stand in one array.
    template <class Kind, class... Fields>
    std::shared_ptr<SoftTask> A(Fields... fields) {
        return std::make_shared<Kind>(fields...);
    }
    // Takes any item, narrowed by two marks that its constructor doesn't set.
    std::shared_ptr<SoftTask> OfChests() {
        const auto quest = std::make_shared<GetSpecificItem>(ItemType::ALL);
        quest->fromChest = quest->legendary = true;
        return quest;
    }
    // Keeps the best single result instead of adding the results up.
    std::shared_ptr<SoftTask> Best() {
        const auto quest = std::make_shared<SoftTask>(Task::GetScoreForBattle);
        quest->compareResult = true;
        return quest;
    }
}

TEST_F(QuestKinds, CountWhatTheyAreAbout) {
    GameData::Load(
        R"({"PlayerGuns":{"Gun":{"LevelToOpen":"12","Rank":"1","Slot":"3"},"Knife":{"LevelToOpen":"2","Slot":"2"}},
        "Armor":{"Head_A":{"ItemID":"1","SetName":"A","Level":"5"},"Body_A":{"ItemID":"2","SetName":"A","Level":"5"},"Arms_A":{"ItemID":"3","SetName":"A","Level":"5"},
                 "Legs_A":{"ItemID":"4","SetName":"A","Level":"5"},"Legs_B":{"ItemID":"5","SetName":"B","Level":"9"}}})");
    // These are three pieces of set A and the legs of set B. Set A lacks only its legs, number 4,
    // which a report below brings.
    for (const int owned : {1, 2, 3, 5}) UserArmors::Instance().AddArmor(owned, owned == 5 ? 2 : 0);
    UserMaps::Map pier;
    // Pier is the one finished map of his own. Crane is not among his maps, so a win there doesn't
    // count as one on his own map.
    pier.mapName = "Pier";
    pier.SetFinished(true);
    UserMaps::SetMaps({pier});
    WeaponData::Equip("Gun");
    WeaponData::Equip("Knife");

    const Value gun("Gun"), head("Head_A"), yes(true), no(false);
    // Kills of 2, 1 and 40 stop at the goal of 10. For the best match 4, 6 and 3 leave 6, while 12
    // is cut to 10 and the 3 after it takes nothing away. Of the modes 7, 7, -2 and 5 only 7 and 5
    // count, once each. For items of level 6 the gun that opens at 12 counts and the head of level
    // 5 doesn't.
    const RuleCase cases[] = {
        {"kills add up to the goal", A<SoftTask>(Task::KillEnemies), {{2}, {1}, {40}}, 10},
        {"the best match counts", Best(), {{4}, {6}, {3}}, 6},
        {"once reached it stays", Best(), {{12}, {3}}, 10},
        {"only this mode", A<WinInMode>(4), {{4}, {6}, {4}}, 2},
        {"in this mode the eighth place is enough", A<GetPlaceInMode>(7, 8),
            {{7, {8}}, {7, {9}}, {4, {1}}, {7}, {7, {Value()}}}, 1},
        {"any mode", A<GetPlaceInMode>(0, 1), {{7, {1}}, {4, {1}}}, 2},
        {"each mode once, without the one in which all fight all", A<CompleteEveryMode>("title"), {{7}, {7}, {-2}, {5}},
            2},
        {"six waves", A<WinArenaWaves>(6), {{5}, {6}, {9}}, 2},
        {"on this map", A<WinOnMap>("Fort"), {{1, {"Fort"}}, {3, {"Fort"}}, {1, {"Pier"}}, {1}}, 4},
        {"on the own map", A<WinOnMap>("Builder", true), {{1, {"Builder", "Pier"}}, {1, {"Builder", "Crane"}}}, 1},
        {"any item", A<GetSpecificItem>(ItemType::ALL),
            {{1, {gun, ItemType::GUN, no}}, {1, {head, ItemType::ARMOR, no}}}, 2},
        {"armor for the head", A<GetSpecificItem>(ItemType::ARMOR_HEAD),
            {{1, {head, ItemType::ARMOR, no}}, {1, {head, GetSpecificItem::GetArmorItemType("Head_A"), no}}}, 1},
        {"items of a level", A<GetSpecificItem>(ItemType::ALL, 6),
            {{1, {gun, ItemType::GUN, no}}, {1, {head, ItemType::ARMOR, no}}}, 1},
        {"legends out of chests", OfChests(),
            {{1, {gun, ItemType::GUN, no}}, {1, {gun, ItemType::GUN, yes}}, {1, {head, ItemType::ARMOR, yes}}}, 1},
        {"good weapons", A<BuyGun>(5), {{4}, {5}}, 1},
        {"the fourth piece makes a set", A<GetFullArmorSet>(5), {{1, {"Legs_A"}}, {1, {"Legs_B"}}, {1}}, 1},
        {"no set for a higher level", A<GetFullArmorSet>(6), {{1, {"Legs_A"}}}, 0},
        {"what he carries", A<ChangeWeaponsInAllSlots>("title"), {{3}, {3}}, 2},
        {"a level", A<ReachLevel>(5), {{4}, {5}}, 1},
        {"weapons of a level", A<UpgradeGun>(3), {{2}, {3}}, 1},
        {"any armor", A<UpgradeArmor>(0), {{1}, {1}}, 2},
        {"armor of a level", A<UpgradeArmor>(3), {{1}, {1}}, 1},
        {"armor that is for a level", A<UpgradeSpecificArmor>(9, 0), {{1, {9}}, {1, {5}}, {1}}, 1},
        {"blueprints", A<UpgradeBattleRoyalePrint>(2), {{1}, {2}, {3}}, 2},
        {"a page", A<GoToWeb>("gopher://pier"), {{1, {"gopher://pier"}}, {1, {"gopher://crane"}}, {1}}, 1},
    };
    // Several cases end with a report that lacks its data or holds an empty value. These must
    // count for nothing: place 8 in mode 7 counts once, and the reports without a place add
    // nothing to it.
    for (const RuleCase& one : cases) {
        // The goal has to be set before the first report, since progress is cut off at it.
        one.quest->progressWin = 10;
        // The order matters where a quest remembers something, such as the best result or the
        // modes already played.
        for (const Report& report : one.reports) one.quest->AddProgress(report.number, report.data);
        EXPECT_EQ(one.quest->progressCurrent, one.progress) << one.what;
    }
}

TEST_F(QuestKinds, SayWhatIsToBeDone) {
    LoadPanelTables();
    struct Case {
        std::shared_ptr<SoftTask> quest;
        const char *key, *title;
    };
    // The key decides which numbers are named, not the class. The same UpgradeGun(4) names the
    // level alone with 0959, level and goal with 0987, and the goal alone with 0999.
    // UpgradeSpecificArmor(9, 4) likewise names both levels with 1255, but one of them and the
    // goal with 1274 and 0980.
    const Case cases[] = {
        {A<SoftTask>(Task::SpendCoins), "0958", "Open chests: 20"},
        {A<SoftTask>(Task::KillEnemies), "0992", "Kill enemies: 20 (online)"},
        {A<SoftTask>(Task::UseHealthPack), "1185", "Use medkits: 20"},
        {A<SoftTask>(Task::ChangeSkin), "0963", "Put on another skin"},
        {A<BattleRoyaleSoftTask>(Task::BattleRoyale_WearGun), "1268", "Pick up weapons (battle royale)"},
        {A<BattleRoyaleSoftTask>(Task::GetBattleChest), "1259", "Earn chests in battle: 20 (online)"},
        {A<GetPlaceInMode>(7, 8), "1250", "Finish in place 8 or better (battle royale)"},
        {A<UpgradeBattleRoyalePrint>(3), "1253", "Upgrade a blueprint item to level 3 (battle royale)"},
        {A<GetSpecificItem>(ItemType::BR_LINE), "1252", "Get a trail (battle royale)"},
        {A<WinArenaWaves>(6), "0991", "Reach the end of wave 6 in the arena"},
        {A<UpgradeGun>(4), "0959", "Upgrade a weapon of level 4 or above"},
        {A<UpgradeGun>(4), "0987", "Weapons upgraded, level 4 or above: 20"},
        {A<UpgradeGun>(4), "0999", "Upgrade weapons: 20"},
        {A<UpgradeArmor>(4), "0980", "Upgrade armor to level 4: 20"},
        {A<UpgradeArmor>(0), "1261", "Upgrade armor: 20"},
        {A<UpgradeSpecificArmor>(9, 4), "1255", "Upgrade armor of level 9 to level 4"},
        {A<UpgradeSpecificArmor>(9, 4), "1274", "Upgrade armor of level 9: 20"},
        {A<UpgradeSpecificArmor>(9, 4), "0980", "Upgrade armor to level 4: 20"},
        {A<WinOnMap>("Fort"), "0537", "Win on the map Kiln Court (online)"},
        {A<WinOnMap>("Builder", true), "1004", "Win on your own map: 20 (online)"},
    };
    for (const Case& one : cases) {
        // Key and goal are set after the quest is made, so the title has to be put together when
        // it is asked for.
        one.quest->localization = one.key;
        one.quest->progressWin = 20;
        EXPECT_EQ(one.quest->GetLocalizedTitle(), one.title);
    }
    const std::shared_ptr<SoftTask> last = A<ReachLevel>(2);
    last->localization = "0963";
    // Level 2 is what this quest wants, so one report finishes it. Comparing the whole list also
    // shows that the titles above brought up no message.
    last->AddProgress(2, {});
    EXPECT_EQ(messages, std::vector<std::string>{"Quest done: Put on another skin"});
}

TEST_F(QuestKinds, LeadWhereTheyCanBeDone) {
    using enum SoftTask::Pad;
    const auto padOf = [](const auto& quest) { return quest.GetPadType(); };
    // The mark is set afterwards, and it leads to the chests although the item is a gun.
    GetSpecificItem fromChest(ItemType::GUN);
    fromChest.fromChest = true;
    EXPECT_EQ(padOf(fromChest), Chest);
    EXPECT_EQ(padOf(GetSpecificItem(ItemType::BR_LINE)), BattleRoyaleShop);
    // Builder has a pad of its own, and any other name here leads to the online battle.
    EXPECT_EQ(padOf(WinOnMap("Builder")), CustomMapsBattle);
    EXPECT_EQ(padOf(WinOnMap("Fort")), OnlineBattle);
    // Without a finished map of his own the player has to build one first; as soon as there is
    // one, the same quest leads to a battle on it.
    EXPECT_EQ(padOf(WinOnMap("", true)), MapEditor);
    UserMaps::Map finished;
    finished.SetFinished(true);
    UserMaps::SetMaps({finished});
    EXPECT_EQ(padOf(WinOnMap("", true)), MyMapBattle);
}

// ---------------------------------------------------------------- the lists

TEST_F(QuestKinds, AreListed) {
    LoadPanelTables();
    const auto main = SoftTaskList::GetAllMainTasks();
    const auto daily = SoftTaskList::GetAllDailyTasks();
    const auto blocks = SoftTaskList::GetAllDailyBlockTasks();
    EXPECT_EQ(main.size(), 24u) << "a new player has everything to do";
    ASSERT_EQ(daily.size(), 104u);
    EXPECT_EQ(blocks.size(), 7u);
    // The id is the place in the list.
    EXPECT_EQ(daily[103]->id, 103);
    // 104 quests are four tiers of 26, so number 26 is the first of the second tier and 26 + 6 the
    // seventh.
    EXPECT_EQ(daily[26]->level, ConfigurationValues::GetTiers()[1]);
    EXPECT_EQ(daily[26 + 6]->progressWin, 20);
    EXPECT_EQ(daily[26 + 6]->rewardCount, 10);

    for (const auto& list : {main, daily, blocks}) {
        // Made anew for each list: an id must be unique within its list, but may occur in another.
        std::set<int> ids;
        for (const std::shared_ptr<SoftTask>& quest : list) {
            SCOPED_TRACE(quest->GetLocalizedTitle());
            EXPECT_TRUE(ids.insert(quest->id).second);
            EXPECT_TRUE(Localization::Has(quest->localization));
            EXPECT_TRUE(quest->GetTexture()) << "its prize has no picture";
            EXPECT_GT(quest->progressWin, 0);
            EXPECT_GT(quest->rewardCount, 0);
            if (const auto page = std::dynamic_pointer_cast<GoToWeb>(quest))
                EXPECT_TRUE(page->url.starts_with("https://")) << page->url;
        }
    }
    // Two quests fall away, one because he owns a glider and one because he has signed in: 24
    // become 22.
    BattleRoyaleEquipData::AddItem(BattleRoyaleEquipData::NumberOf("Flier_3"));
    SoftTaskList::isSignedIn = [] { return true; };
    EXPECT_EQ(SoftTaskList::GetAllMainTasks().size(), 22u) << "he has a glider, and has signed in";

    // Too few tiers, none at all, and one that is no number. Each gives an empty list and not one
    // with some tiers missing.
    for (const char* tiers : {"1,5,10", "", "1,x,3,4"}) {
        ConfigLoader::ConfigData["TierListAndroid"] = tiers;
        EXPECT_TRUE(SoftTaskList::GetAllDailyTasks().empty()) << tiers;
    }
}

TEST_F(QuestKinds, AreStoredWithTheirClass) {
    LoadPanelTables();
    // With types a quest of a derived class is written with its class name, and a plain SoftTask
    // without. With basesFirst the fields of the base class come first, so lvl stands at the end.
    const JsonForm form{.types = true, .basesFirst = true};
    SoftTaskList::Tasks stored{A<WinArenaWaves>(6), A<SoftTask>(Task::KillEnemies)};
    EXPECT_EQ(Json::Write(stored, form),
        R"([{"$type":"SoftTasks.WinArenaWaves, Game","a":0,"b":0,"c":0,"d":1,"e":0,"f":0,"g":"","h":true,"i":false,"j":false,"k":25,"l":"","lvl":6},)"
        R"({"a":0,"b":0,"c":0,"d":0,"e":0,"f":0,"g":"","h":true,"i":false,"j":false,"k":26,"l":""}])");

    // One of each of these kinds, before everything from the three lists is added. A new kind of
    // quest belongs here too, as the lists needn't contain it.
    stored = {A<CompleteEveryMode>("0963"), A<BuyGun>(3), A<GetFullArmorSet>(3, true),
        A<ChangeWeaponsInAllSlots>("0963"), A<ReachLevel>(2), A<UpgradeSpecificArmor>(9, 4),
        A<UpgradeBattleRoyalePrint>(2), A<UpgradeGun>(2), A<WinOnMap>("Fort", true),
        A<MarathonTask>(PrizeType::GEM, 8)};
    for (const auto& list :
        {SoftTaskList::GetAllMainTasks(), SoftTaskList::GetAllDailyTasks(), SoftTaskList::GetAllDailyBlockTasks()})
        stored.insert(stored.end(), list.begin(), list.end());
    const std::string text = Json::Write(stored, form);
    SoftTaskList::Tasks read;
    std::string mistake;
    ASSERT_TRUE(Json::Read(text, read, &mistake, form)) << mistake;
    // The quests are pointers, so they are compared by their text: it is the same only if classes,
    // fields and order have all survived. Reading needs the same form as writing.
    EXPECT_EQ(Json::Write(read, form), text);
}

TEST_F(QuestKinds, ABlockOfThreeIsPaidOnce) {
    LoadPanelTables();
    int completed = 0, windows = 0;
    DailyBlock::onCompleted.Add({[&] { completed++; }});
    // Counts the prize window alone; other menus add 0.
    MenuEvents::OnOpenMenu.Add(
        {[&](MenuType type, const MenuEvents::Params&, const std::string&) { windows += type == MenuType::GetPrize; }});
    // The block is done at three and pays 10 coins.
    DailyBlock block(PrizeType::GOLD, "", 10);
    block.AddProgress(2, {});
    // The network goes away between the second step and the third. The frame after each change of
    // the option lets the game notice it.
    Options::Read({"--set", "Network=0"});
    RunFrames(1);
    block.AddProgress(1, {});
    EXPECT_EQ(UserData::Coins, 0) << "it waits for a network";
    Options::Read({"--set", "Network=1"});
    RunFrames(1);
    // The first step with a network pays, and the two that follow must not pay again: 10 coins,
    // not 30.
    for (int i = 0; i < 3; i++) block.AddProgress(1, {});
    EXPECT_EQ(UserData::Coins, 10);
    EXPECT_EQ(completed, 1);
    EXPECT_EQ(windows, 0);
    // The prize window comes with a delay, so it was still missing above and is there about three
    // seconds later.
    Run(3.1);
    EXPECT_EQ(windows, 1);
}
