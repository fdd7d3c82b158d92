/*
 * Plays battle royale matches in a lobby of the test's own, where time passes only as the test
 * lets it. The player's game, with its BattleRoyaleTimer, shares a room with partners who are led
 * by hand. Players enter the room, are marked as InBattle, and the timer starts; then somebody,
 * the master if he does his part, writes the plan of the storm into the room, and all follow it.
 * The tests read that property, the timer's state and the phases it tells. The rest check the
 * plans themselves: whether they are sound and where their circles lie.
 */
#include <gtest/gtest.h>

#include <set>

#include "Battle.h"
#include "BattleRoyaleTimer.h"
#include "Cover.h"
#include "Engine/Data/Json.h"
#include "GameMode.h"
#include "GameWorld.h"
#include "Maps.h"
#include "PropManager.h"
#include "RoomClock.h"
#include "Services/Content.h"
#include "Tests/RoomGame.h"

using State = BattleRoyaleTimer::StormState;

// The player in a room with others, who say only what a test lets them say.
struct RoyaleClock : LoggedInWorld {
    double clock = 1000;  // of the rooms, when the test begins
    // Reads clock anew at each call, so a test can move the time of the rooms.
    Lobby lobby{[this] { return Time::Real() + clock; }};
    RoomGame anna{lobby, "1"}, ben{lobby, "2"}, me{lobby, "3", RoomGame::OfThisMachine};
    Ref<BattleRoyaleTimer> timer = Make()->Add<BattleRoyaleTimer>();
    std::vector<std::pair<State, int64_t>> phases;
    // The first two are one second above the 20 and 10 of the configuration. Then the two stages
    // wait 5 and shrink for 10, wait 5 and shrink for 5, and a closing circle takes no time at
    // all.
    const std::vector<std::pair<State, int64_t>> wholeMatch{{State::WAITPLAYERS, 21}, {State::WAITFORSHOWSTORM, 11},
        {State::WAITREDUCE, 5}, {State::REDUCE, 10}, {State::WAITREDUCE, 5}, {State::REDUCE, 5}, {State::WAITREDUCE, 0},
        {State::REDUCE, 0}};
    const RoomOptions island{.name = "island", .maxPlayers = 4, .properties = {{"Mode", 7}}};

    RoyaleClock() {
        GameData::Load(R"({"Maps":{")" + Scenes::Active().Name() +
            R"(":{"SizeX":"400","SizeY":"400"},"Square":{"Modes":"7","MaxPlayers":"3"}}})");
        Write("Scenes/Square.xml", "<scene/>");
        Maps::GetMaps();
        Battle::Begin(GameMode::BattleRoyale);
        const std::string stages = R"([{"waitTime":5,"reduceTime":10,"radius":0.5,"damage":1},
            {"waitTime":5,"reduceTime":5,"radius":0.1,"damage":2}])";
        ConfigLoader::ConfigData = {{"TimeWaitPlayersAndroid", "20"}, {"TimeShowStormAndroid", "10"},
            {"BattleRoyaleMinPlayers", "2"}, {"ReducionDataAndroid", stages}};
        BattleRoyaleTimer::onState.Add([this](State state, int64_t seconds) { phases.emplace_back(state, seconds); });
    }
    ~RoyaleClock() override { Relay::SetOffline(true); }
    // Tells only that the room holds some text as its plan, which this game may have put there
    // itself or which nobody believes. Whether the timer follows one shows in its State.
    static bool IsPlanned() { return !PropManager::GetRoomString("PlannedZoneReducing").empty(); }
    bool IsHidden() {  // from Ben, as long as he looks for a room
        lobby.TellOfRooms();
        return ben.client->Rooms().empty();
    }
    // Lets time pass while the others play, but for who has stopped.
    void Pass(double seconds, const std::vector<RoomGame*>& others) {
        // Steps of at most a second, so 18.5 is passed in 18 whole ones and a half. Before each
        // step the listed games say that they are there; one that is left out falls silent, and
        // the rooms may then make another the master.
        for (; seconds > 0; seconds -= 1) {
            for (RoomGame* const game : others) game->SayItIsThere();
            Run(std::min(seconds, 1.));
        }
    }
    static void ComeIntoBattle(const RoomGame& game) { game.client->SetMyProperties({{"InBattle", true}}); }
    static void ComeIntoBattle() { Relay::LocalPlayer()->SetProperties({{"InBattle", true}}); }
    static PlannedZoneReducing PlanOf(int64_t start) {
        return PlannedZoneReducing::Make(start, 10, ServerDataReducing::All(), {400, 400});
    }
    static void Say(const RoomGame& game, const PlannedZoneReducing& plan) {
        game.client->SetRoomProperties({{"PlannedZoneReducing", Json::Write(plan)}});
    }
    void BeginUnder(const RoomGame& master) {
        master.client->CreateRoom(island);
        Relay::JoinRoom("island");
        ComeIntoBattle(master);
        ComeIntoBattle();
        timer->StartNewMatch();
    }
};

TEST_F(RoyaleClock, WaitsForEnoughPlayersAndThenBegins) {
    Relay::CreateRoom(island);
    anna.client->JoinRoom("island");
    ComeIntoBattle();
    timer->StartNewMatch();
    Run(10);
    EXPECT_FALSE(IsPlanned()) << "all wait once more for the second player";
    // By now 25 seconds are over and the wait was 20, but Anna is only in the room and not yet in
    // the battle.
    Run(15);
    ComeIntoBattle(anna);
    EXPECT_FALSE(IsPlanned());
    EXPECT_FALSE(IsHidden());
    Run(8.5);
    EXPECT_TRUE(IsPlanned()) << "nobody is missing, so nobody waits longer";
    EXPECT_TRUE(IsHidden());
    EXPECT_EQ(timer->State(), State::WAITFORSHOWSTORM);

    std::vector<float> radii;
    BattleRoyaleTimer::onStorm.Add([&](const ZoneCycles& from, const ZoneCycles& to, float share) {
        radii.push_back(ZoneCycles::Between(from, to, share, {400, 400}).radius);
    });
    Run(40);
    EXPECT_EQ(phases, wholeMatch);
    EXPECT_TRUE(std::ranges::is_sorted(radii, std::greater())) << "it never grows";
    EXPECT_EQ(radii.back(), 0) << "in the end all is storm";
}

TEST_F(RoyaleClock, OutlivesTheOneOfTheRooms) {
    // The clock of the rooms falls back to zero after 2^32 milliseconds, a little over 4294967
    // seconds. It begins 25 seconds before that: after 20 it is near 4294962, after 50 more near
    // 45. The fall comes while the timer waits to show the storm, and no phase may change by it.
    clock = 4294967 - 25 - Time::Real();
    Relay::CreateRoom(island);
    Relay::RefreshClock();
    anna.client->JoinRoom("island");
    ComeIntoBattle(anna);
    ComeIntoBattle();
    timer->StartNewMatch();
    Run(20);
    EXPECT_GT(Relay::Clock(), 4294900);
    Run(50);
    EXPECT_LT(Relay::Clock(), 100);
    EXPECT_EQ(phases, wholeMatch);
}

// While the map and the partners load, it may for long.
TEST_F(RoyaleClock, ABusyMachineThatStoodStillDoesNotBeginAlone) {
    Relay::CreateRoom(island);
    ComeIntoBattle();
    timer->StartNewMatch();
    Run(2);
    // One single frame of 20 seconds, as long as the whole wait. It must not make the player plan
    // a match for himself alone.
    Frame::Run(20);
    Run(5);
    EXPECT_FALSE(IsPlanned());
    anna.client->JoinRoom("island");
    ComeIntoBattle(anna);
    Run(20);
    EXPECT_TRUE(IsPlanned());
}

TEST_F(RoyaleClock, WhoeverIsLoadingIsWaitedForButNotForEver) {
    Relay::CreateRoom(island);
    anna.client->JoinRoom("island");
    ComeIntoBattle(anna);
    ComeIntoBattle();
    timer->StartNewMatch();
    Run(7.5);
    EXPECT_FALSE(IsHidden());
    ben.client->JoinRoom("island");
    Run(6);
    EXPECT_FALSE(IsPlanned()) << "he is still loading";
    ComeIntoBattle(ben);
    RoomGame cleo{lobby, "4"};
    Run(1);
    cleo.client->JoinRoom("island");  // and never arrives
    // Cleo keeps the start back for these 40 seconds, but not for 25 more: whoever stays loading
    // is given up somewhere between the two.
    Run(40);
    EXPECT_FALSE(IsPlanned());
    Run(25);
    EXPECT_TRUE(IsPlanned());
}

TEST_F(RoyaleClock, PlansWhenTheMasterDoesNot) {
    BeginUnder(ben);
    // Ben says that he is there but makes no plan. The player gives him time beyond the wait of 20
    // seconds and steps in between 30 and 45. In the next test Ben is silent, and the plan is
    // there after 22.
    Pass(30, {&ben});
    EXPECT_FALSE(IsPlanned());
    Pass(15, {&ben});
    EXPECT_TRUE(IsPlanned());
}

TEST_F(RoyaleClock, BeginsInTimeWhenTheMasterHasStoppedPlaying) {
    BeginUnder(ben);
    Run(22);
    EXPECT_TRUE(IsPlanned());
}

TEST_F(RoyaleClock, PlansWhenTheMasterLeavesWhoWasToDoIt) {
    Relay::CreateRoom(island);
    anna.client->JoinRoom("island");
    Relay::MakeMaster(Relay::OtherPlayers()[0]);
    ComeIntoBattle(anna);
    ComeIntoBattle();
    timer->StartNewMatch();
    Pass(21, {&anna});
    EXPECT_FALSE(IsPlanned());
    anna.client->LeaveRoom();
    Run(25);
    EXPECT_TRUE(IsPlanned());
}

TEST_F(RoyaleClock, WhoeverIsLeftToPlanWaitsForAStartThatWasPutOff) {
    Relay::CreateRoom(island);
    anna.client->JoinRoom("island");
    Relay::MakeMaster(Relay::OtherPlayers()[0]);
    ComeIntoBattle(anna);
    ComeIntoBattle();
    timer->StartNewMatch();
    Pass(45, {&anna});
    // The new start is 12 seconds away, so after 10 there must be no plan and after 14 there must
    // be one.
    anna.client->SetRoomProperties({{"StartTime", RoomClock::GetServerTime() + 12}});
    anna.client->LeaveRoom();
    Run(10);
    EXPECT_FALSE(IsPlanned());
    Run(4);
    EXPECT_TRUE(IsPlanned()) << "the rooms refuse a plan that comes too early, and there is no second one";
}

// The player's game has made a plan of its own while his network was gone, and hears of both at once.
TEST_F(RoyaleClock, ThePlanOfTheRoomIsEverybodys) {
    Relay::CreateRoom(island);
    anna.client->JoinRoom("island");
    ComeIntoBattle(anna);
    ComeIntoBattle();
    timer->StartNewMatch();
    Run(2);
    // Without a network the player's plan reaches only his own copy of the room, so IsPlanned is
    // true while the timer still waits. Anna's plan is in the real room before he comes back, and
    // his own has to give way.
    me.LoseNetwork();
    Pass(22, {&anna});
    EXPECT_TRUE(IsPlanned());
    EXPECT_EQ(timer->State(), State::WAITPLAYERS) << "nobody else has heard of it";
    const PlannedZoneReducing hers = PlanOf(int64_t(Relay::Clock()));
    Say(anna, hers);
    me.FindNetwork();
    Run(0.2);
    EXPECT_EQ(timer->State(), State::WAITFORSHOWSTORM);
    EXPECT_EQ(timer->Plan().zoneCycles[0].Middle(), hers.zoneCycles[0].Middle());
}

TEST_F(RoyaleClock, EndsTheWaitWithThePlan) {
    BeginUnder(anna);
    Pass(18.5, {&anna});
    std::set<int64_t> told;
    Say(anna, PlanOf(int64_t(Relay::Clock())));
    RunFrames(1);
    // Listens only once the plan is there. The old countdown would have about 2 seconds left and
    // the new one about 10, so a number up to 7 would show that the old one still runs.
    BattleRoyaleTimer::onTimeLeft.Add([&](int64_t seconds) { told.insert(seconds); });
    Run(0.4);
    EXPECT_GT(*told.begin(), 7) << "the master's clock is a little ahead; two countdowns at once would flicker";
}

TEST_F(RoyaleClock, CatchesUpWithAPlanThatComesLate) {
    BeginUnder(anna);
    Pass(18, {&anna});
    phases.clear();
    PlannedZoneReducing plan = PlanOf(int64_t(Relay::Clock()) - 60);
    // Counted from its start, the plan shows the storm at 10, shrinks from 15 to 25 and again from
    // 30 to 35. With 30 more the second ends at 65, so a timer that comes at 60 is within it and
    // has to tell five phases on the way.
    plan.zoneCycles[1].timeToFinishReduce += 30;
    Say(anna, plan);
    Run(0.2);
    EXPECT_EQ(phases.size(), 5u) << "no phase is left out";
    EXPECT_EQ(timer->CurrentCircle(), 1);
    EXPECT_EQ(timer->State(), State::REDUCE);
}

TEST_F(RoyaleClock, BelievesNoPlanThatLeadsOutOfTheWorld) {
    BeginUnder(anna);
    Pass(19, {&anna});
    anna.client->SetRoomProperties({{"PlannedZoneReducing", std::string(R"({"timeStart":9000000000000000000})")}});
    Pass(10, {&anna});
    EXPECT_EQ(timer->State(), State::WAITPLAYERS);
    Pass(15, {&anna});
    EXPECT_EQ(timer->State(), State::WAITFORSHOWSTORM) << "the next player has made a better one";

    const PlannedZoneReducing& good = timer->Plan();
    EXPECT_TRUE(good.IsSound(RoomClock::GetServerTime()));

    using Lie = void (*)(PlannedZoneReducing&);
    // IsSound judges a plan by itself and the clock. Each lie spoils one thing in a copy of the
    // good plan.
    for (const Lie lie : {
             Lie{[](auto& plan) { plan.ufoPositionStart.x = 3e38f; }},
             Lie{[](auto& plan) { plan.timeUfoFly = 0; }},
             Lie{[](auto& plan) { plan.timeShowStorm = 0; }},
             Lie{[](auto& plan) { plan.zoneCycles[0].radius = -1; }},
             Lie{[](auto& plan) { plan.zoneCycles.clear(); }},
         }) {
        PlannedZoneReducing plan = good;
        lie(plan);
        EXPECT_FALSE(plan.IsSound(RoomClock::GetServerTime()));
    }

    // Resembles asks whether two plans follow the same rules: another start and circles drawn
    // elsewhere are fine, while changed lengths, sizes or numbers of circles are not.
    EXPECT_TRUE(good.Resembles(PlanOf(5)));
    for (const Lie lie : {
             Lie{[](auto& plan) { plan.timeShowStorm = plan.timeStart; }},
             Lie{[](auto& plan) { plan.zoneCycles[0].timeToFinishReduce = plan.zoneCycles[0].timeToStartReduce; }},
             Lie{[](auto& plan) { plan.zoneCycles[0].radius = 1; }},
             Lie{[](auto& plan) { plan.zoneCycles[1].plannedPosX += 400; }},
             Lie{[](auto& plan) { plan.zoneCycles.erase(plan.zoneCycles.begin()); }},
             Lie{[](auto& plan) { plan.ufoPositionEnd = plan.ufoPositionStart; }},
             Lie{[](auto& plan) { plan.timeUfoFly = 3000; }},
         }) {
        PlannedZoneReducing plan = good;
        lie(plan);
        EXPECT_FALSE(plan.Resembles(good));
    }
}

TEST_F(RoyaleClock, GhostsWhoClaimToWaitHoldNobodyUpForLong) {
    RoomOptions large = island;
    large.maxPlayers = 16;
    anna.client->CreateRoom(large);
    std::vector<std::unique_ptr<RoomGame>> ghosts;
    for (int i = 10; i < 20; i++) ghosts.push_back(std::make_unique<RoomGame>(lobby, std::to_string(i)));
    for (const auto& ghost : ghosts) {
        ghost->client->JoinRoom("island");
        ComeIntoBattle(*ghost);
    }
    ComeIntoBattle(anna);
    Relay::JoinRoom("island");
    ComeIntoBattle();
    timer->StartNewMatch();
    int seconds = 0;
    // Anna puts the start off by 15 seconds every second, so it would never come if the others
    // went on waiting for it. The limit of 1000 only ends the loop when the test fails.
    for (; !IsPlanned() && seconds < 1000; seconds++) {
        if (const auto start = anna.client->Room()->properties.Get<int64_t>("StartTime"))
            anna.Say(Packed(ToRooms::ChangeRoom, RelayProperties{{"StartTime", *start + 15}}));
        Run(1);
    }
    EXPECT_LT(seconds, 250);
}

TEST_F(RoyaleClock, ALateComerIsLedIntoTheNextMatch) {
    anna.client->CreateRoom(island);
    Relay::JoinRoom("island");
    ComeIntoBattle(anna);
    const int64_t start = RoomClock::GetServerTime() + 9;
    anna.client->SetRoomProperties({{"StartTime", start}});
    Pass(9, {&anna});
    // The match has begun before the player's timer starts. He must neither move its start nor
    // join in, but land in another room of mode 7.
    anna.client->SetRoomProperties({{"PlannedZoneReducing", std::string(R"({"timeStart":1})")}});
    timer->StartNewMatch();
    Run(0.5);
    EXPECT_EQ(anna.client->Room()->properties.Get<int64_t>("StartTime"), start);
    EXPECT_TRUE(phases.empty());
    ASSERT_TRUE(Relay::Room());
    EXPECT_NE(Relay::Room()->name, "island");
    EXPECT_EQ(PropManager::GetRoomInt("Mode"), 7);
}

// All wait for the last one, whose machine is the slowest, and begin as soon as he is there.
TEST_F(RoyaleClock, WhoeverIsThereInTimePlaysHoweverLongHisFirstFrameTakes) {
    anna.client->CreateRoom(island);
    Relay::JoinRoom("island");
    ComeIntoBattle(anna);
    ComeIntoBattle();
    const int64_t start = RoomClock::GetServerTime() + 4;
    anna.client->SetRoomProperties({{"StartTime", start}});
    timer->StartNewMatch();
    Say(anna, PlanOf(start));
    // One frame of 6 seconds jumps over the start, which was 4 away. The timer was started before
    // it, and that separates this player from the late comer above.
    Frame::Run(6);
    Run(0.5);
    ASSERT_TRUE(Relay::Room());
    EXPECT_EQ(Relay::Room()->name, "island");
    EXPECT_EQ(timer->State(), State::WAITFORSHOWSTORM);
}

// On a busy machine the game of whoever opened the room stands still while its partners load: the rooms make one of
// them the master.
TEST_F(RoyaleClock, WhoeverHasBecomeTheMasterAsHeLoadedIsNotTooLateAndWaitsForTheRest) {
    anna.client->CreateRoom(island);
    Relay::JoinRoom("island");
    ben.client->JoinRoom("island");
    ComeIntoBattle(anna);
    anna.client->SetRoomProperties({{"StartTime", RoomClock::GetServerTime() + 11}});
    // Only the player says that he is there, so the rooms take the lead from Anna. The start is 9
    // seconds past when his timer begins, yet Ben is still loading and must be waited for.
    Pass(20, {&me});
    ASSERT_TRUE(Relay::IsMaster());
    ComeIntoBattle();
    timer->StartNewMatch();
    Pass(15, {&anna, &ben});
    ASSERT_TRUE(Relay::Room());
    EXPECT_EQ(Relay::Room()->name, "island") << "she would begin alone";
    EXPECT_FALSE(IsPlanned());
    ComeIntoBattle(ben);
    Pass(15, {&anna, &ben});
    EXPECT_TRUE(IsPlanned());
}

TEST_F(RoyaleClock, WhoeverWaitsReadsWhenANewMasterPutsItOff) {
    BeginUnder(anna);
    int64_t left = -1;
    BattleRoyaleTimer::onTimeLeft.Add([&](int64_t seconds) { left = seconds; });
    Pass(25, {&anna});
    EXPECT_EQ(left, 0) << "nobody makes the plan, and the last second is over";
    anna.client->SetRoomProperties({{"StartTime", RoomClock::GetServerTime() + 12}});
    Pass(2, {&anna});
    EXPECT_NEAR(left, 10, 1);
}

// Whoever is left has something to hide behind: no match ends in the sea or on a bare meadow.
TEST_F(RoyaleClock, EachCircleOfTheIslandHasCover) {
    Write("Test/Island.xml", R"(<object><Model path="island"/><MeshCollider/><Surroundings map="island"/></object>)");
    Copy("Test/Island");
    ASSERT_TRUE(ConfigLoader::CreateTable(Content::Configuration(), ConfigLoader::ConfigData));
    const std::vector<ServerDataReducing> stages = ServerDataReducing::All();
    ASSERT_FALSE(stages.empty());
    // Circles are drawn by chance, hence fifty rounds. There is one circle more than stages; the
    // last has radius 0 and can hold no cover, so the check stops before it.
    for (int i = 0; i < 50; i++) {
        const std::vector<ZoneCycles> circles =
            PlannedZoneReducing::GetZoneCycles(1000, stages, {400, 400}, &Cover::ShareOf);
        for (size_t next = 0; next < stages.size(); next++) EXPECT_GT(Cover::ShareOf(circles[next]), 0.05f) << next;
    }
}

TEST_F(RoyaleClock, EachCircleLiesInTheOneBefore) {
    const std::vector<ServerDataReducing> stages{{90, 80, 0.42f, 1}, {75, 65, 0.27f, 2}, {60, 55, 0.17f, 3}};
    for (int i = 0; i < 200; i++) {
        const std::vector<ZoneCycles> circles = PlannedZoneReducing::GetZoneCycles(1000, stages, {400, 300});
        ASSERT_EQ(circles.size(), 4u);
        EXPECT_EQ(circles[1].timeToFinishReduce, 1000 + 90 + 80 + 75 + 65);
        EXPECT_LE(std::abs(circles[0].plannedPosX), (400 - circles[0].radius) / 2);
        // A circle lies within another when the distance of the middles and its own radius
        // together are no more than the other's radius; 0.01 allows for rounding. The last circle
        // is checked apart.
        for (size_t next = 1; next < 3; next++) {
            const float distance = (circles[next].Middle() - circles[next - 1].Middle()).Length();
            ASSERT_LE(distance + circles[next].radius, circles[next - 1].radius + 0.01f);
        }
        EXPECT_EQ(circles[3].radius, 0);
    }
    // An empty first circle counts as one of radius 262.5 on this map, so half the way to 50 is
    // 156.25.
    EXPECT_EQ(ZoneCycles::Between({}, {0, 0, 0, 0, 50}, 0.5f, {400, 300}).radius, (262.5f + 50) / 2);
}

TEST_F(RoyaleClock, GoesOnWhenTheMasterLeavesAPlanThatNobodyBelieves) {
    BeginUnder(anna);
    Pass(18.5, {&anna});
    // Both happen in one frame, so that no time passes between the nonsense and her leaving. The
    // room then holds a text that is no plan, and the player has to get on in spite of it.
    Frame::Later([this] {
        anna.client->SetRoomProperties({{"PlannedZoneReducing", "nonsense"}});
        anna.client->LeaveRoom();
    });
    Run(90);
    EXPECT_NE(timer->State(), State::WAITPLAYERS);
}
