/*
 * Tries the capture rules alone on a SyncData, and then the whole mode in a room shared by this
 * machine's player and a second client. Meet decides who is the master: the master looks who
 * stands at the point, tells the others and ends the match, while the other side takes over what
 * it is told. Meet has to come first in a test, since it creates the room, the scene and both
 * players that the helpers use.
 */
#include <gmock/gmock.h>

#include "Battle.h"
#include "BattleController.h"
#include "CapturePointSync.h"
#include "CharacterWorld.h"
#include "Engine/Rooms/Arguments.h"
#include "Events.h"
#include "GameMode.h"
#include "PlayerStream.h"
#include "SceneStuff.h"
#include "Tests/RoomGame.h"

using namespace CapturePointMode;
using enum SyncData::PointState;

TEST(CapturePointRules, APointIsTakenThenHeld) {
    SyncData data;
    // Lets time pass in steps of 0.02 s with those at the point whose letters are in who: b, r,
    // both or nobody. The loop stops at 0.01 rather than at zero, so that rounding can't add a
    // step: 0.04 gives two.
    const auto pass = [&](float seconds, const std::string& who) {
        data.hasBlue = who.find('b') != who.npos;
        data.hasRed = who.find('r') != who.npos;
        for (float left = seconds; left > 0.01f; left -= 0.02f) data.Pass(0.02f);
    };
    pass(0.02f, "r");
    EXPECT_EQ(data.pointState, RED);
    pass(1.5f, "r");
    EXPECT_NEAR(data.captured, 0.5f, 0.02f);
    pass(0.02f, "");
    EXPECT_EQ(data.captured, 0) << "whoever leaves too soon begins anew";
    pass(2.9f, "r");
    EXPECT_EQ(data.progressRed, 0);
    // Taking lasts 3 s, of which 2.9 have passed: the first 0.1 s ends the taking and the other 8
    // s bring 0.1 of progress, so a whole win needs 80 s.
    pass(8.1f, "r");
    EXPECT_NEAR(data.progressRed, 0.1f, 0.01f);
    const float before = data.progressRed;
    pass(5, "");
    EXPECT_EQ(data.captured, 1) << "it stays his";
    pass(0.04f, "br");
    EXPECT_EQ(data.pointState, FREE);
    pass(5, "br");
    EXPECT_EQ(data.pointState, FREE);
    pass(3.1f, "b");
    EXPECT_EQ(data.pointState, BLUE);
    EXPECT_EQ(data.progressRed, before);
    // Blue has held it for 0.1 s already, so this makes 79.1 of the 80 s; the next 2 s carry it
    // over.
    pass(79, "b");
    EXPECT_FALSE(data.IsWon());
    pass(2, "b");
    EXPECT_TRUE(data.IsWon());
}

// This machine's player, who is blue, and Anna, who is red, on a map with a point to capture.
struct CapturePointTests : CharacterWorld {
    Lobby lobby{[] { return 100 + Time::Real(); }};
    // The lobby is declared first because both clients are built on it and have to be gone before
    // it.
    RoomGame anna{lobby, "1"}, mine{lobby, "2", RoomGame::OfThisMachine};
    int annas = 0;
    Ref<PlayerManager_2> her;
    std::vector<std::string> annaHeard;
    int ends = 0;

    // This runs before the members are destroyed, so Relay goes offline while the lobby and its
    // clients still exist.
    ~CapturePointTests() override { Relay::SetOffline(true); }

    // Whoever opens the room is its master.
    void Meet(bool iAmMaster) {
        me->Object()->DestroyNow();
        Battle::Begin(GameMode::TeamBattle);  // any match of two teams
        Events::OnMatchCompleted.Add([this] { ends++; });
        anna.HearCalls(annaHeard);
        if (iAmMaster) {
            Relay::CreateRoom({.name = "fort"});
            anna.client->JoinRoom("fort");
        } else {
            anna.client->CreateRoom({.name = "fort"});
            Relay::JoinRoom("fort");
        }
        Write("Scenes/Field.xml",
            R"(<scene><object position="0 -0.5 0"><BoxCollider _size="100 1 100"/></object><object template="CapturePoint/Totem"/><object><BattleController/></object></scene>)");
        Scenes::Load("Field");
        RunFrames(3);
        anna.client->SetMyProperties({{"Team", 2}, {"Defeated", false}});
        Relay::LocalPlayer()->SetProperties({{"Team", 1}, {"Defeated", false}});
        me = Relay::Create("Player", {{0, 0, -30}, {}, {}})->Get<PlayerManager_2>();
        // The ids of her objects carry her number in the upper bits: actor 1 would begin at 65536.
        // The lower 16 bits leave room for more objects, such as annas + 1.
        annas = Relay::OtherPlayers().at(0)->ActorNumber() << 16;
        anna.Create(annas, "Player", {0, 0, 30});
        for (const Ref<PlayerManager_2>& one : Scenes::FindAll<PlayerManager_2>())
            if (one != me) her = one;
        RunFrames(3);
        TakeErrors();  // the small world lacks places to begin at
    }
    // Calls an operation as Anna upon the view of the point, which therefore has to exist already.
    // The result is false when she isn't the one who may ask for it.
    bool AnnaSays(const std::string& operation, const std::vector<Value>& arguments) {
        const int view = CapturePointSync::instance->Object()->Get<NetworkView>()->id;
        return anna.Call(view, operation, arguments);
    }
    void AnnaStandsAt(const Vector3& place) {
        for (int i = 0; i < 10; i++) {
            anna.Show(annas, PlayerState{.position = place});
            Run(0.1);
        }
    }
    const SyncData& Point() const { return CapturePointSync::instance->data; }
};

TEST_F(CapturePointTests, TheMasterFindsOutWhoHoldsThePointAndEndsTheMatchOnce) {
    Meet(true);
    AnnaStandsAt({3, 0, 3});
    EXPECT_EQ(Point().pointState, FREE) << "nobody has switched the mode on";
    CapturePointSync::instance->ActivateMode(true);
    me->Object()->SetPosition({0, 0, -30});
    const auto holds = [&](const Vector3& place) {
        AnnaStandsAt(place);
        return Point().hasRed;
    };
    // This place is 4.2 m from the middle and the next one 7.1 m; the two after that are near
    // enough, but too high and too low. A circle of 3.2 then takes in even 12.7 m.
    EXPECT_TRUE(holds({3, 0, 3}));
    EXPECT_FALSE(holds({5, 0, 5}));
    EXPECT_FALSE(holds({1, 4.2f, 0}));
    EXPECT_FALSE(holds({1, -0.6f, 0}));
    SceneStuff::instance->SetCircle(3.2f);
    EXPECT_TRUE(holds({9, 0, 9}));
    EXPECT_EQ(SceneStuff::instance->Shown(), SceneStuff::TotemState::red);

    annaHeard.clear();
    Run(3);
    EXPECT_NEAR(double(std::ranges::count(annaHeard, "SynchronizeGame")), 10, 2);
    EXPECT_FALSE(AnnaSays("SynchronizeGame", {Value(SyncData{BLUE, 1}.GetModeData())}));
    EXPECT_FALSE(AnnaSays("EndGame", {}));
    EXPECT_EQ(Point().pointState, RED);
    EXPECT_EQ(CapturePointSync::captureRewardTime() * float(CapturePointSync::captureRewardCount()), 15);
    // Holding it for 80 s wins, so 85 s lead past the end, where a second EndGame would show.
    Run(85);
    EXPECT_EQ(std::ranges::count(annaHeard, "EndGame"), 1);
    EXPECT_EQ(ends, 1);
}

TEST_F(CapturePointTests, OthersBelieveTheMasterWhenHeMakesSense) {
    Meet(false);
    anna.Create(annas + 1, "CapturePoint/CapturePointSync", {}, true);
    RunFrames(2);
    ASSERT_TRUE(CapturePointSync::instance);
    CapturePointSync::instance->ActivateMode(true);
    me->Object()->SetPosition({1, 0, 1});
    Run(1);
    EXPECT_FALSE(Point().hasBlue) << "only the master looks";

    AnnaSays("SynchronizeGame", {Value(SyncData{BLUE, 0.5f, 0.25f, true, false, 1}.GetModeData())});
    EXPECT_EQ(Point().progressBlue, 0.5f);
    // Each record breaks one rule: no values, five instead of six, a state of 3, progress above 1,
    // text for a number, numbers for truth values, progress below 0. None may change what the good
    // record has set.
    const std::vector<Value::List> broken{
        {},
        {1, 0.5, 0.5, true, false},
        {3, 0.5, 0.5, true, false, 1.},
        {1, 2., 0.5, true, false, 1.},
        {1, "much", 0.5, true, false, 1.},
        {1, 0.5, 0.5, 1, 0, 1.},
        {1, -0.1, 0.5, true, false, 1.},
    };
    for (const Value::List& record : broken) AnnaSays("SynchronizeGame", {Value(record)});
    EXPECT_EQ(Point().GetModeData()[1].As<float>(), 0.5f);
    EXPECT_EQ(Point().progressRed, 0.25f);

    anna.client->MakeMaster(*Relay::LocalPlayer());
    Run(5);
    EXPECT_TRUE(Point().hasBlue);
    EXPECT_GT(Point().progressBlue, 0.5f) << "he goes on where the last one was";
}
