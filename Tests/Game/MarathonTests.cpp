/*
 * Tests the marathon of daily prizes and the quest lists beside it. The usual path is that
 * CheckMarathonTasks settles which day it is, CheckRewardReady tells whether its prize can be
 * taken, GetMarathonTaskReward takes it, and PostponeController sends that to the server.
 * MarathonRunner goes this way with running services, a movable clock and games that are killed or
 * continued from another disk; Marathon does without services and feeds in plans and stored data.
 * Both work on the one SoftTaskController instance, so after a change of plan or stored data
 * ReloadAll has to follow before anything is read.
 */
#include "AccountNews.h"
#include "AddToPlayer.h"
#include "BattleRoyaleEquipData.h"
#include "BlueprintController.h"
#include "ConfigLoader.h"
#include "Deeds.h"
#include "Engine/Interface/Interface.h"
#include "KorBaff.h"
#include "MarathonItem.h"
#include "MarathonPosition.h"
#include "MenuController.h"
#include "MenuType.h"
#include "ObjectTrees.h"
#include "PrizeManager.h"
#include "QuestTabs.h"
#include "ShopItem.h"
#include "SoftTaskController.h"
#include "StartedGame.h"
#include "TaskPanel.h"
#include "Tools/Panels/PanelTables.h"
#include "UserConsumables.h"
#include "UserStatistic.h"
#include "UserSuits.h"

using BoosterOfKorness::KorBaff;
using SoftTasks::MarathonPosition, SoftTasks::SoftTask, SoftTasks::SoftTaskController;

static SoftTaskController& Quests() { return SoftTaskController::Instance(); }
// The player starts the game once more, or comes to the garage.
static void LookAgain(bool isStart) {
    // Without this the check goes on with the tasks in memory; with it they must first come from
    // what has been stored.
    if (isStart) SoftTaskController::ReloadAll();
    Quests().CheckMarathonTasks();
}

// --- With the real services

struct MarathonRunner : StartedGame {
    DateTime today = *DateTime::Of(2027, 1, 1, 20);

    // Sets the clock of the services and the one in the game to the same date and keeps it in
    // today, from which later steps count. It waits for an answer, so the services have to be
    // running.
    void ComeOn(const DateTime& date) {
        today = date;
        const Http::Request request = Http::Post(services.root + "control/time", {{"time", PrintText(date)}});
        ASSERT_TRUE(RunUntil([&] { return request->IsDone(); }));
        GetServerDateTime::dtm = date;
    }
    // The order matters: the old game ends, the tasks are read anew, and only then does the garage
    // open. It returns when nothing of the server's copy is missing, as earlier the day and the
    // prize may not be known yet.
    static void StartAgain() {
        KillGame();
        SoftTaskController::ReloadAll();
        EnterGarage();
        ASSERT_TRUE(RunUntil([] { return !ServerCopy::IsAnyMissing(); }));
    }
    // Waits until nothing is left to send and tells whether that came about in time.
    static bool IsSettled() {
        return RunUntil([] { return PostponeController::IsAllSent(); });
    }
};

TEST_F(MarathonRunner, GetsEachPrizeOnceInAMonth) {
    ComeOn(today);
    EnterGarage();
    const int coins = UserData::Coins;
    int expected = 0;
    for (int day = 1; day <= 30; day++) {
        SCOPED_TRACE(day);
        ASSERT_EQ(Quests().marathonDay, day);
        // A copy, because taking the prize changes the task and the checks below still need to
        // know what it was.
        const SoftTask prize = *Quests().TodaysTask();
        if (prize.prizeType == PrizeType::GOLD) expected += prize.rewardCount;
        // On these two days the prize is taken while no server can be reached. On day 6 the game
        // is also ended afterwards, so the prize has to outlast both.
        const bool isAway = day == 5 || day == 6;
        if (isAway) services.Kill();
        Quests().GetMarathonTaskReward();
        // It must add nothing, or the coins at the end would exceed the expected sum.
        Quests().GetMarathonTaskReward();  // a second press
        if (isAway) {
            services.Start();
            // The services have just been started again and must be told the date once more.
            ComeOn(today);
        }
        if (day == 6 || day == 13) StartAgain();
        ASSERT_TRUE(IsSettled());
        // Coins are added up in expected and compared at the end. Other prizes are looked for by
        // their id, either as something owned or as a stock above zero.
        if (!prize.prizeId.empty() && prize.prizeType != PrizeType::BR_PRINT_PACK) {
            EXPECT_TRUE(PrizeManager::CheckWeHaveThis(prize.prizeType, prize.prizeId) ||
                UserConsumables::AmountOf(prize.prizeId))
                << prize.prizeId;
        }

        LookAgain(day % 2);
        EXPECT_FALSE(Quests().CheckRewardReady()) << "on the same day";
        if (day == 20) {
            // This also moves today back, so the following days count on from the earlier date.
            // One day after it must still be day 21: a clock set back gives no second prize, but
            // it does not block the marathon either.
            ComeOn(today - TimeSpan::FromDays(10));
            LookAgain(true);
            EXPECT_FALSE(Quests().CheckRewardReady()) << "the clock was set back";
        }
        // After days 7, 14, 21 and 28 he stays away for five days. The next loop still expects the
        // very next day, so missed days cost him no prize.
        ComeOn(today + TimeSpan::FromDays(day % 7 ? 1 : 5));
        LookAgain(day % 3);
    }
    EXPECT_EQ(Quests().marathonDay, 1) << "and it begins anew";
    // The game starts anew before the sums are compared, so they come from what was kept and not
    // from what this run had in memory.
    StartAgain();
    EXPECT_EQ(UserData::Coins, coins + expected);
    EXPECT_TRUE(UserSuits::Has("Suits11"));
    EXPECT_EQ(UserConsumables::AmountOf("First-aid_3"), 6);
    const SoftTask& last = *Quests().marathonTasks.back();
    EXPECT_TRUE(last.prizeType == PrizeType::GOLD || last.prizeType == PrizeType::GEM) << "he has the suit";
}

TEST_F(MarathonRunner, HasHisPrizeOrCanTakeItWhereverTheGameEnds) {
    ComeOn(today);
    EnterGarage();
    std::string beforePrize;
    // Taking a prize opens a menu, and the disk as it is at that moment serves as the last state
    // before the prize is given.
    MenuEvents::OnOpenMenu.Add([&](MenuType, const auto&, const std::string&) { beforePrize = Disk(); });
    const struct {
        const char* when;
        std::function<void()> pass;
        bool isTaken = true;
    } moments[] = {
        {"before it is given", [&] { SetDisk(beforePrize); }, false},
        {"as soon as it is given", [] {}},
        {"when it is sent", [] { RunUntil(&PostponeController::IsAllSent); }},
        {"when all is done", [] { IsSettled(); }},
    };
    for (const auto& moment : moments) {
        SCOPED_TRACE(moment.when);
        // Thirty coins replace whatever the day offers, so the result can be read from the coins
        // alone. It has to be done in each round, since a start reads the tasks anew.
        Quests().TodaysTask()->prizeType = PrizeType::GOLD;
        Quests().TodaysTask()->prizeId.clear();
        Quests().TodaysTask()->rewardCount = 30;
        const int coins = UserData::Coins;
        ASSERT_TRUE(Quests().CheckRewardReady());
        Quests().GetMarathonTaskReward();
        moment.pass();
        StartAgain();
        EXPECT_TRUE(RunUntil([&] { return UserData::Coins == coins + (moment.isTaken ? 30 : 0); }))
            << UserData::Coins - coins;
        EXPECT_EQ(Quests().CheckRewardReady(), !moment.isTaken);
        // The prize was not taken, so the day stays and the next moment uses the same one.
        if (!moment.isTaken) continue;
        ASSERT_TRUE(IsSettled());
        ComeOn(today + TimeSpan::FromDays(1));
        LookAgain(false);
    }
}

// The player's folder was copied to a second machine, and each plays on when the other has ended in the worst moment.
TEST_F(MarathonRunner, HasOneMarathonWhereverHePlays) {
    ComeOn(today);
    EnterGarage();
    RunFrames(3);
    const auto prizeOf = [](int coins) {
        Quests().TodaysTask()->prizeType = PrizeType::GOLD;
        Quests().TodaysTask()->rewardCount = coins;
    };
    // Ends the game that runs, if there is one, before the disk is exchanged, so that it cannot
    // write over the new one. Then the other machine's game starts and waits until it has sent its
    // own news and heard the server's.
    const auto goOnWith = [](const std::string& disk) {
        if (PostponeController::Instantiated()) KillGame();
        SetDisk(disk);
        SoftTaskController::ReloadAll();
        EnterGarage();
        IsSettled();
        RunUntil([] { return !ServerCopy::IsAnyMissing(); });
    };
    // The second machine's disk, from before the prize was taken.
    const std::string second = Disk();
    const int coins = UserData::Coins;
    prizeOf(30);
    Quests().GetMarathonTaskReward();
    // The first machine's disk with the prize taken but not yet confirmed.
    const std::string unsent = Disk();
    ASSERT_TRUE(IsSettled());
    EXPECT_TRUE(KorBaff::Instance().Activ());

    goOnWith(second);
    EXPECT_FALSE(Quests().CheckRewardReady()) << "it was taken on the first machine";
    AddToPlayer::AddCoins(1);
    ASSERT_TRUE(IsSettled());
    goOnWith(unsent);
    // 30 for the prize and 1 earned on the second machine. The unsent prize is offered to the
    // server again and must not count twice.
    EXPECT_EQ(UserData::Coins, coins + 31);
    EXPECT_FALSE(Quests().CheckRewardReady()) << "the game ended before it heard that the server has it";
    EXPECT_FALSE(PostponeController::Refused().empty());
    AccountNews::Show();
    EXPECT_TRUE(PostponeController::Refused().empty()) << "it has nothing to tell, as nothing was lost";

    const std::string first = Disk();
    ComeOn(today + TimeSpan::FromDays(1));
    Quests().CheckMarathonTasks();
    services.Kill();
    prizeOf(30);
    Quests().GetMarathonTaskReward();
    // A prize taken without a server, on a disk that knows nothing of the coin which the other
    // copy is about to earn.
    const std::string offline = Disk();
    KillGame();
    services.Start();
    ComeOn(today);
    goOnWith(first);
    AddToPlayer::AddCoins(1);
    ASSERT_TRUE(IsSettled());
    goOnWith(offline);
    // The 31 of before and one more coin. The 30 taken offline are not among them, as the server
    // had gone on with the other copy in the meantime.
    EXPECT_EQ(UserData::Coins, coins + 32);
    EXPECT_TRUE(Quests().CheckRewardReady()) << "this one was refused";
    EXPECT_EQ(Quests().marathonDay, 2);
    EXPECT_FALSE(KorBaff::Instance().Activ()) << "no wind without a prize";

    // Nothing can be read from such a disk, so the day has to come from the server.
    goOnWith("damaged");
    EXPECT_EQ(Quests().marathonDay, 2);
}

TEST_F(MarathonRunner, GoesOnWhereGamesOfBeforeHaveKeptHim) {
    ComeOn(today);
    EnterGarage();
    // The two records differ only in h of the third entry, and i names the day expected in both.
    // Their date is that of the clock, so no new day has begun: true there leaves the prize ready,
    // false does not.
    const std::pair<const char*, bool> days[] = {
        {R"({"d":[{"h":false},{"h":false},{"h":true}],"f":"x","g":"2027-01-01 10:00:00","i":3})", true},
        {R"({"d":[{"h":false},{"h":false},{"h":false}],"f":"x","g":"2027-01-01 10:00:00","i":3})", false}};
    for (const auto& [kept, isReady] : days) {
        StoredSettings::Account().Set("SoftTaskData", kept);
        StartAgain();
        EXPECT_EQ(Quests().marathonDay, 3);
        EXPECT_EQ(Quests().CheckRewardReady(), isReady);
    }
}

// --- Without any

struct Marathon : LoggedInWorld {
    Marathon() { LoadPanelTables(); }
    // Sets the prizes of the days as the configuration would deliver them, then reloads, as the
    // tasks already made would not follow the change.
    static void Plan(const std::string& days) {
        ConfigLoader::ConfigData["NewMarathonPrizesAndroid"] = days;
        SoftTaskController::ReloadAll();
    }
};

TEST_F(Marathon, WaitsForANetwork) {
    Options::Read({"--set", "Network=0"});
    // Without a network the call must change nothing, so the prize is still ready afterwards.
    Quests().GetMarathonTaskReward();
    EXPECT_TRUE(Quests().CheckRewardReady());
}

TEST_F(Marathon, ReplacesWhatHeHasByItsWorthAndOnlyOnce) {
    BattleRoyaleEquipData::AddItem(BattleRoyaleEquipData::NumberOf("Flier_6"));
    for (int i = 0; i < 10; i++) {
        // Without the kept data each round has to choose the replacement afresh. Either 100 coins
        // or 20 gems may come, so ten rounds give both a chance.
        StoredSettings::Account().Delete("SoftTaskData");
        Plan(R"([{"e": 1, "f": 20, "l": "Flier_6"}, {"e": 1, "f": 20, "l": "Flier_2"}])");
        const SoftTask today = *Quests().TodaysTask();
        EXPECT_TRUE((today.prizeType == PrizeType::GOLD && today.rewardCount == 100) ||
            (today.prizeType == PrizeType::GEM && today.rewardCount == 20));
        EXPECT_TRUE(Quests().CheckRewardReady());
        for (int look = 0; look < 5; look++) {
            // Neither a visit to the garage nor a new start may choose again, or he could go on
            // looking until he likes the offer.
            LookAgain(look % 2);
            EXPECT_EQ(Quests().TodaysTask()->prizeType, today.prizeType);
        }
        // He does not own this one, so it must stay as planned.
        EXPECT_EQ(Quests().marathonTasks.at(1)->prizeId, "Flier_2");
    }
}

TEST_F(Marathon, PromisesNoBlueprintsToWhoHasAllOfThem) {
    const char* const plan = R"([{"e": 1, "f": 15, "l": "BR_PRINT_PACK_1"}])";
    const ShopItem pack(PrizeType::BR_PRINT_PACK, "BR_PRINT_PACK_1");
    Plan(plan);
    EXPECT_EQ(Quests().TodaysTask()->prizeId, pack.ItemId);
    EXPECT_FALSE(pack.IsOwned());
    // The items are changed in place. With all of them at their maximum, a pack has nothing left
    // to give.
    for (BattleRoyale::Item& item : BlueprintController::Instance().MyItemsData()) item.prints = item.MaxPrints();
    // The same plan has to be read again, because what he owns is considered when the tasks are
    // made.
    Plan(plan);
    EXPECT_EQ(Quests().TodaysTask()->prizeId, "");
    EXPECT_TRUE(pack.IsOwned()) << "the shop offers him none either";
}

TEST_F(Marathon, OutlivesWhatCantBeRead) {
    Plan(R"([{"e": 5, "f": 3}, {"e": "many"}, {"e": 7, "f": 3}])");
    // The entry with a word for a number is dropped, and those on both sides of it are kept.
    EXPECT_EQ(Quests().marathonTasks.size(), 2);
    StoredSettings::Account().Set("SoftTaskData", R"({"d": [{"$type": "Camera", "e": 1}], "i": 2})");
    SoftTaskController::ReloadAll();
    // The stored record names day 2 but cannot be read, so the marathon begins at day 1 and an
    // error is reported instead of a crash.
    EXPECT_EQ(Quests().marathonDay, 1);
    EXPECT_FALSE(TakeErrors().empty());
    Plan("");
    StoredSettings::Account().Delete("SoftTaskData");
    // With an empty plan there is no task for today, and taking its prize has to be harmless.
    Quests().GetMarathonTaskReward();
    EXPECT_FALSE(Quests().CheckRewardReady());
}

// What the player sees.
TEST_F(Marathon, IsTakenInItsPanelWhichThenTellsOfTomorrow) {
    QBRgarageManager::SetNameEntered(true);
    UserData::Name = "Juniper";
    Scenes::Load("GaragePlayer");
    Run(4);
    EXPECT_TRUE(StartedGame::IsShown("prize waits"));
    // Brings back the state before the server has answered, in which the panel must show neither a
    // prize nor the list.
    ServerCopy::Forget();
    MenuEvents::OpenMenuEvent(MenuType::TaskPanel);
    RunFrames(3);
    const Ref<TaskPanel> panel = Scenes::FindFirst<TaskPanel>();
    const Ref<Label> heading = ObjectTrees::FindTransform(panel->Object(), "title")->Get<Label>();
    EXPECT_EQ(heading->Text(), "Marathon") << "nobody knows yet how far he is";
    EXPECT_FALSE(StartedGame::IsShown("prize") || StartedGame::IsShown("list"));
    ServerCopy::PretendLoaded();
    // The panel learns of the loaded state through this call and writes its heading anew.
    MarathonPosition::onChanged();
    RunFrames(3);
    EXPECT_EQ(heading->Text(), "Marathon: day 1 of 30");
    const auto title = [] { return Scenes::Find("prize title")->Get<Label>()->Text(); };
    EXPECT_EQ(title(), "30 coins");
    // The last entry is the suit at the end of the marathon. Looking at it changes the title only;
    // the button below still takes today's prize.
    panel->Object()->GetAllBelow<MarathonItem>().back()->Look();
    EXPECT_EQ(title(), Localization::Text("Suits11Title"));
    EXPECT_TRUE(StartedGame::IsShown("take")) << "whatever he looks at";
    panel->GetPrize();
    // Once today's prize is taken, the title moves on to that of the next day.
    EXPECT_EQ(title(), Localization::Text("Emotion5Title"));
    EXPECT_FALSE(StartedGame::IsShown("take"));
    EXPECT_FALSE(StartedGame::IsShown("prize waits"));
}

TEST_F(Marathon, OpensItsPanelOnceForThoseWhoComeHome) {
    QBRgarageManager::SetNameEntered(true);
    UserData::Name = "Juniper";
    // Each call loads the garage afresh, so a panel found after the 4 s was opened by this visit
    // and is not left from an earlier one.
    const auto opens = [] {
        Scenes::Load("GaragePlayer");
        Run(4);
        return bool(Scenes::FindFirst<TaskPanel>());
    };
    // Two matches are counted but none has ended in this run. The refusals are tested first,
    // because after the panel has opened once it would stay shut anyway.
    StoredSettings::Account().Set("BRtimes", 2);
    EXPECT_FALSE(opens()) << "before his first match";
    Deeds::Tell(Deeds::MatchEnded{});
    // Set after the match is told, so that the count is 1 whatever the telling has done to it.
    StoredSettings::Account().Set("BRtimes", 1);
    EXPECT_FALSE(opens()) << "he knows too little yet";
    UserStatistic::MaxScoreArena = 10;
    EXPECT_TRUE(opens()) << "he knows the arena";
    EXPECT_FALSE(opens()) << "a second time";
}

// --- The other lists

TEST_F(Marathon, OtherListsOfferWhatTheirQuestsAllow) {
    constexpr const char* parts =
        R"(<label name="number"/><TextureWidget name="picture"/><label name="count"/><label name="progress"/><label name="way"/>
        <box name="go"/><box name="get"/><box name="cover"/><box name="done"/><box name="here"/>)";
    constexpr const char* base = R"( _header="number" _count="count" _texture="picture" )";
    // Builds a list entry of the given kind and returns what can be seen: the names of the visible
    // parts in a fixed order, then the texts of way and progress. Parts that links does not
    // connect are never switched and stay in view, which is why "here" turns up in the results of
    // the daily items.
    const auto make = [&](const std::string& kind, const std::string& links, SoftTask quest, int number = 1) {
        Write("Test/" + kind + ".xml", "<panel><" + kind + base + links + "/>" + parts + "</panel>");
        const Ref<SceneObject> item = Copy("Test/" + kind);
        item->Get<PadItem>()->Init(number, std::make_shared<SoftTask>(quest));
        std::string shown;
        for (const char* const part : {"go", "get", "cover", "done", "here"})
            if (item->Child(part)->OwnActive()) shown += std::string(part) + " ";
        return shown + item->Child("way")->Get<Label>()->Text() + item->Child("progress")->Get<Label>()->Text();
    };
    SoftTask quest;
    quest.type = SoftTask::Type::OpenChest;
    quest.progressWin = 3;
    quest.prizeType = PrizeType::GOLD;
    quest.rewardCount = 5;
    // The three stages of a quest: 0 of 3 done, 3 of 3 with the prize waiting, and the prize
    // taken, which is told by activated being false.
    SoftTask ready = quest;
    ready.progressCurrent = 3;
    SoftTask taken = ready;
    taken.activated = false;
    const std::string daily =
        R"(_buttonChange="go" _buttonGet="get" _block="cover" _done="done" _labelProgress="progress")";
    EXPECT_EQ(make("DailyItem", daily, quest), "go here 0/3");
    EXPECT_EQ(make("DailyItem", daily, ready), "get cover here 3/3");
    EXPECT_EQ(make("DailyItem", daily, taken), "cover done here 3/3");

    const std::string tasks = R"(_buttonMode="go" _buttonGet="get" _mode="way" _labelProgress="progress")";
    EXPECT_EQ(make("TasksItem", tasks, quest), "go cover done here " + Localization::Text("1007") + "0/3");
    EXPECT_EQ(make("TasksItem", tasks, ready), "get cover done here " + Localization::Text("1007") + "3/3");

    const std::string block = R"(selector="here" _block="cover")";
    Quests().data.dailyTasks = {std::make_shared<SoftTask>(quest)};
    // With one block completed, entry 1 is covered and not selected, while entry 2 is the current
    // one and carries the mark.
    Quests().data.completedDailyBlocks = 1;
    EXPECT_EQ(make("BlockItem", block, taken, 1), "go get cover done ");
    EXPECT_EQ(make("BlockItem", block, quest, 2), "go get done here ");
}

TEST_F(Marathon, TabsFollowTheViewInWhichAllListsStand) {
    // Five tasks give their list its width, and the place of the daily list after it depends on
    // that: 4485 - 3650 = 835.
    Quests().data.mainTasks.assign(5, std::make_shared<SoftTask>());
    Write("Test/Tabs.xml",
        R"(<panel><QuestTabs _scrollView="list/View" _tasks="tasks" _daily="daily" _shades='"shade 1" "shade 2" "shade 3"' namePanel="title"/>
        <label name="title"/><box name="shade 1" width="9" height="9"/><box name="shade 2" width="9" height="9"/><box name="shade 3" width="9" height="9"/>
        <view name="list" width="600" height="100"><box name="marathon" width="6000" height="90"/><box name="tasks" width="9" height="9"/><box name="daily" width="9" height="9"/></view></panel>)");
    const Ref<SceneObject> panel = Copy("Test/Tabs");
    const Ref<QuestTabs> tabs = panel->Get<QuestTabs>();
    RunFrames(2);
    EXPECT_EQ(Scenes::Find("tasks")->Get<Widget>()->left.offset, 3650);
    EXPECT_EQ(Scenes::Find("daily")->Get<Widget>()->left.offset, 4485);
    const Ref<ScrollView> view = panel->GetBelow<ScrollView>();
    using enum QuestTabs::TaskState;
    // Marathon is the state of the tabs here, not the fixture. The places lie one unit on either
    // side of each change: 3630 is 20 before the tasks at 3650, and 4285 is 200 before the daily
    // list at 4485.
    for (const auto& [place, shown, title] : {std::tuple{0, Marathon, "1011"}, {3629, Marathon, "1011"},
             {3631, Tasks, "1012"}, {4284, Tasks, "1012"}, {4286, Daily, "1013"}}) {
        view->SetPosition({float(place), 0});
        RunFrames(1);
        EXPECT_EQ(tabs->State(), shown) << place;
        EXPECT_EQ(Scenes::Find("title")->Get<Label>()->Text(), Localization::Text(title));
        // The states count from 0 and the shades from 1. The tab that is shown has its shade taken
        // away.
        EXPECT_FALSE(panel->Child("shade " + std::to_string(int(shown) + 1))->OwnActive());
    }
    // The other direction: the view still stands in the daily list, and choosing a tab has to move
    // it.
    tabs->SelectPad(Tasks);
    RunFrames(1);
    EXPECT_EQ(tabs->State(), Tasks);

    // The order of these calls matters, since the first one of a day uses up the greeting with the
    // marathon. Later, None stays None, while asking for the tasks still leads to the marathon as
    // long as its prize waits.
    EXPECT_EQ(QuestTabs::BeginWith(None), Marathon);
    EXPECT_EQ(QuestTabs::BeginWith(None), None) << "the second time on a day";
    EXPECT_EQ(QuestTabs::BeginWith(Tasks), Marathon) << "a prize waits";
    EXPECT_EQ(QuestTabs::BeginWith(Daily), Daily);
}
