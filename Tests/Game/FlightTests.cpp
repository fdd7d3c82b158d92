/*
 * Follows a battle royale player from the carrier through free fall and parachute to the ground,
 * and checks what he, his camera and the other players see on the way. The fixture builds a small
 * island and a room in memory with two clients: the local one runs the real flight code, while
 * Anna's messages are written by hand. The tests mostly wait for a phase of
 * BattleRoyaleController, call Jump on the flight controller and look at speed, height and
 * leftover objects. Jump depends on the phase: it leaves the carrier, then opens the parachute,
 * then folds it again.
 */
#include <gmock/gmock.h>

#include "Battle.h"
#include "BattleController.h"
#include "BattleRoyaleController.h"
#include "BattleRoyaleEquipData.h"
#include "BattleRoyaleScene.h"
#include "CameraController.h"
#include "CharacterWorld.h"
#include "Engine/Rooms/Arguments.h"
#include "FallingPlayer.h"
#include "GameMode.h"
#include "Parashute.h"
#include "PlayerEyes.h"
#include "PlayerFlightController.h"
#include "PlayerSpeedController.h"
#include "PlayerSuit.h"
#include "Tests/RoomGame.h"
#include "TrailPlayer.h"

using State = BattleRoyaleController::StartPlayerState;

// A room of two over an island of 200 m in a sea without ground. Anna says for herself what she does.
struct FlightTests : CharacterWorld {
    double clock = 1000;  // of the room, when the game starts
    Lobby lobby{[this] { return clock + Time::Real(); }};
    RoomGame anna{lobby, "1"};
    RoomGame mine{lobby, "2", RoomGame::OfThisMachine};
    Ref<PlayerFlightController> flight;
    int landings = 0;

    FlightTests() {
        // The player that the world brings along is not part of the room. He is replaced below by
        // one made through Relay, once the room and the scene exist.
        me->Object()->DestroyNow();
        // The land is 200 by 200 around the middle, so its shores lie at 100 on both axes, and its
        // top is at height 0. The map of 400 by 400 reaches well beyond it.
        Write("Scenes/Isle.xml", R"(<scene>
            <object name="Land" position="0 -0.5 0"><BoxCollider _size="200 1 200"/></object>
            <object><PlayerFlightController/></object>
            <object><InterfaceController _slots="Slots"/><object name="Slots"/></object>
            <object><BattleRoyaleScene _ufo="Carrier"/><object name="Carrier" active="false"/></object>
        </scene>)");
        // Numbers 0 and 14 are the plain parachute and trail, 1 and 16 the others. The tests rely
        // on their clips, and on trail 16 not being limited to the arms.
        GameData::Load(
            R"({"Maps":{"Isle":{"SizeX":"400","SizeY":"400","Height":"-20"}},"Suits":{"Suits0":{"Name":"drifter"}},"BR_TrailsMechanisms":{
            "Flier_0":{"ItemID":"0","Slot":"Fliers","clip":"parachute"},"Flier_1":{"ItemID":"1","Slot":"Fliers","clip":"glide"},
            "Trail_14":{"ItemID":"14","Slot":"Lines","OnlyArms":"1","effect":"ribbon","paint":"#f4ecd6"},
            "Trail_16":{"ItemID":"16","Slot":"Lines","OnlyArms":"0","effect":"pieces","model":"leaf"}}})");
        ConfigLoader::ConfigData = {
            {"TimeWaitPlayersAndroid", "8"},
            {"TimeShowStormAndroid", "60"},
            {"BattleRoyaleMinPlayers", "1"},
            {"ReducionDataAndroid", "[]"},
        };
        Battle::Begin(GameMode::BattleRoyale);
        Relay::CreateRoom({.name = "isle", .maxPlayers = 4});
        anna.client->JoinRoom("isle");
        anna.client->SetMyProperties({{"InBattle", true}});
        Scenes::Load("Isle");
        RunFrames(3);
        me = Relay::Create("Player", {{0, 0, -5}, {}, {}})->Get<PlayerManager_2>();
        me->Rebirth(true);
        me->Object()->SetPosition({0, 0, -5});
        Make("Battle")->Add<BattleController>();
        flight = PlayerFlightController::instance;
        PlayerFlightController::onLanding.Add([this] { landings++; });
        RunFrames(3);
        TakeErrors();  // the small world lacks places to begin at
    }
    // The body runs before the fields are destroyed, so the relay is offline while the lobby and
    // both clients still exist.
    ~FlightTests() override { Relay::SetOffline(true); }

    // The first of the object numbers used for Anna, 131072. They are chosen by hand, so a test
    // that makes two objects has to give them different ones.
    static constexpr int annas = 2 << 16;
    // Sends what her machine would send when it creates an object: the path, place, rotation and
    // extra data are packed on their own and put as one string into the outer message.
    void AnnaMakes(int id, const std::string& path, const Vector3& place, const std::vector<Value>& data = {}) {
        anna.Say(Packed(ToRooms::Create, id, false, std::string_view(Packed(path, place, Quaternion(), data))));
    }
    static State Phase() { return BattleRoyaleController::instance->startPlayerState; }
    // Looks at the condition before each frame and counts 0.02 seconds for it, so 20 seconds are
    // about 1000 frames. The condition is asked once more at the end, so it must bear being called
    // again after it was true.
    bool RunTo(const std::function<bool()>& condition, double seconds) {
        for (; seconds > 0 && !condition(); seconds -= 0.02) RunFrames(1);
        return condition();
    }
    bool MayJumpWithin(double seconds) {
        return RunTo([this] { return flight->MayJump(); }, seconds);
    }
    // Positive on the way down, as the vertical velocity is negative then.
    float FallSpeed() const { return -me->Object()->Get<Motor>()->Velocity().y; }
    float Height() const { return me->Object()->Position().y; }
    // Counts the flight objects of all players in the scene, so 0 means that nothing of anybody's
    // flight is left behind.
    static size_t InTheAir() {
        return Scenes::FindAll<FallingPlayer>().size() + Scenes::FindAll<Parashute>().size() +
            Scenes::FindAll<TrailPlayer>().size();
    }
};

TEST_F(FlightTests, LeadFromTheCarrierToTheGround) {
    ASSERT_TRUE(RunTo([] { return Phase() == State::IN_UFO; }, 20));
    EXPECT_FALSE(flight->MayJump()) << "there is only sea below";
    EXPECT_FALSE(Scenes::Find("Slots")) << "his hands are empty";
    ASSERT_TRUE(MayJumpWithin(20));
    EXPECT_EQ(PlayerEyes::followed, BattleRoyaleScene::instance->Ufo());
    const Vector3 carrier = BattleRoyaleScene::instance->Ufo()->Position();
    flight->Jump();
    flight->Jump();
    EXPECT_EQ(Phase(), State::FLY_FREE) << "who presses twice only jumps";
    EXPECT_LT(Vector3::Distance(me->Object()->Position(), carrier), 40);
    EXPECT_EQ(PlayerEyes::followed, me->Object());
    Run(2);
    // At 30 m a second he passes her, 20 m below, within the next second. If players were taken
    // for ground, he would have landed on her.
    AnnaMakes(annas, "Player", me->Object()->Position() - Vector3::Up * 20);
    Run(1);
    EXPECT_EQ(Phase(), State::FLY_FREE) << "nobody lands on another one's head";
    EXPECT_NEAR(FallSpeed(), 30, 0.1);
    EXPECT_EQ(Scenes::FindAll<TrailPlayer>().size(), 1u);
    // The same call now opens the parachute, which slows him from 30 to 5 and changes the clip of
    // the figure. The call after it folds it again.
    flight->Jump();
    Run(1);
    EXPECT_EQ(Phase(), State::FLY_PARASHUTE);
    EXPECT_NEAR(FallSpeed(), 5, 0.1);
    EXPECT_EQ(me->playerSuit->animator->State(0), "parachute");
    flight->Jump();
    EXPECT_EQ(Phase(), State::FLY_FREE);

    ASSERT_TRUE(RunTo([] { return Phase() == State::FLY_PARASHUTE; }, 20));
    EXPECT_NEAR(Height(), 100, 3) << "it opens by itself";
    EXPECT_FALSE(flight->MayJump()) << "and stays open";
    EXPECT_GT(me->ViewDirection().y, -1);
    EXPECT_LT(me->ViewDirection().y, -0.5f);
    // From 100 m at 5 m a second the way down takes about 20 seconds, so 25 leave some room.
    ASSERT_TRUE(RunTo([] { return Phase() == State::INBATTLE; }, 25));
    Run(3);
    EXPECT_NEAR(Height(), 0, 0.1);
    EXPECT_EQ(landings, 1);
    EXPECT_TRUE(Scenes::Find("Slots"));
    EXPECT_GT(me->ViewDirection().y, -0.15f) << "he doesn't look at his feet";
    EXPECT_EQ(InTheAir(), 0u);
    EXPECT_EQ(me->camera_mode, PlayerManager_2::FirstPerson);
    // He fell at 30 before, so the flight had raised this limit. It has to be back at 20 for the
    // battle on foot.
    EXPECT_EQ(me->Object()->Get<Motor>()->maxFallSpeed, 20);
}

TEST_F(FlightTests, TellANewcomerOnceThatHeMayLetGo) {
    Copy("UI/Battle/BattleRoyaleUI");
    ASSERT_TRUE(MayJumpWithin(40));
    flight->Jump();
    Run(1);
    // Each round opens the parachute, listens for up to 4 seconds and folds it again, so both
    // start from free fall. Only the first opening may bring the message.
    for (const bool isNew : {true, false}) {
        flight->Jump();
        EXPECT_EQ(RunTo([] { return IsHeard("interface/message"); }, 4), isNew);
        flight->Jump();
        Run(1);
        ASSERT_EQ(Phase(), State::FLY_FREE);
    }
}

TEST_F(FlightTests, GoOnEvenlyWhenTheClockIsSetRight) {
    ASSERT_TRUE(RunTo([] { return Phase() == State::IN_UFO; }, 20));
    const Ref<SceneObject> carrier = BattleRoyaleScene::instance->Ufo();
    const float pace = BattleRoyaleScene::instance->Velocity().Length();
    // The room's clock jumps 8 seconds back and then 4 ahead. A carrier placed straight by that
    // clock would leap by as many seconds of flight, while here it may differ from its pace by 30
    // percent at most.
    for (const double change : {-8, 4}) {
        clock += change;
        Relay::RefreshClock();
        for (int second = 0; second < 3; second++) {
            const Vector3 before = carrier->Position();
            Run(1);
            const Vector3 way = BattleRoyaleScene::instance->Velocity().Normalized();
            // The product with the direction measures only the way made forwards, so a carrier
            // that went backwards would give a negative number and fail.
            EXPECT_NEAR(Vector3::Dot(carrier->Position() - before, way), pace, pace * 0.3f);
        }
    }
}

// Nobody presses a key here: the carrier has to put him out by itself while he is still over land,
// within 100 on both axes.
TEST_F(FlightTests, PushWhoeverStaysOutOverTheLastLand) {
    ASSERT_TRUE(RunTo([] { return BattleRoyaleController::IsPlayerFly(); }, 45));
    const Vector3 place = me->Object()->Position();
    EXPECT_LT(std::max(std::abs(place.x), std::abs(place.z)), 100);
    MakeSolid("Sea", {0, -3, 0}, {2000, 1, 2000});  // into which he drifts
    BattleRoyaleController::instance->IsActive = false;
    EXPECT_TRUE(RunTo([] { return Phase() == State::INBATTLE; }, 60));
    EXPECT_FALSE(Scenes::Find("Slots")) << "he has won in the air";
}

TEST_F(FlightTests, EndOnLandForWhoeverTouchesNoKeyAlsoWhereABayLiesBelow) {
    // Builds a closed ring of ground far out: 90 blocks of 16 m at a radius of 190 stand about
    // 13.3 m apart and so overlap. Between it and the island lies open water, into which a player
    // without input must not come down.
    for (float angle = 0; angle < 360; angle += 4)
        MakeSolid("Reef", Quaternion::Euler(0, angle, 0) * Vector3{0, -0.5f, 190}, {16, 1, 16});
    ASSERT_TRUE(RunTo([] { return BattleRoyaleController::IsPlayerFly(); }, 45));
    EXPECT_TRUE(RunTo([] { return Phase() == State::INBATTLE; }, 60));
    EXPECT_NEAR(Height(), 0, 0.5f);
}

TEST_F(FlightTests, KeepWhoeverOnlyPressesForwardOutOfTheSea) {
    ASSERT_TRUE(MayJumpWithin(40));
    flight->Jump();
    EXPECT_TRUE(RunTo(
        [this] {
            // Given anew before each frame, since the condition is asked once a frame, just as a
            // held key would do it. Without a limit at the shore he would be carried past 100.
            me->SetMoveDirection(Vector3::Right);
            return Phase() == State::INBATTLE;
        },
        60));
    EXPECT_NEAR(me->Object()->Position().x, 95, 5) << "he stands on the shore";
}

TEST_F(FlightTests, GoOnWhenThePictureHaltsAtTheJump) {
    ASSERT_TRUE(MayJumpWithin(40));
    flight->Jump();
    // Four frames of 0.4 seconds, in each of which he may fall up to 12 m. Such long steps right
    // after the jump must not be taken for a landing or open the parachute.
    for (int i = 0; i < 4; i++) Frame::Run(0.4);
    EXPECT_EQ(Phase(), State::FLY_FREE);
}

TEST_F(FlightTests, EndWithADeathInTheAir) {
    ASSERT_TRUE(MayJumpWithin(40));
    flight->Jump();
    Run(2);
    // Far more damage than he can bear, given in his own name. The flight has to clear up at once,
    // and the 20 seconds afterwards show that no landing is announced for a dead player.
    me->GetDamage(10000, Relay::LocalPlayer()->ActorNumber(), "");
    ASSERT_TRUE(me->dead());
    Run(2);
    EXPECT_EQ(InTheAir(), 0u);
    EXPECT_FALSE(flight->MayJump());
    Run(20);
    EXPECT_EQ(landings, 0);
}

TEST_F(FlightTests, LeaveWhoeverHasHisResultInTheAirAtIt) {
    ASSERT_TRUE(MayJumpWithin(40));
    flight->Jump();
    Run(1);
    // The result comes while he is still falling. He has to reach the ground all the same, but the
    // landing must not bring him back into a battle that is over for him.
    BattleRoyaleController::instance->MatchOver(MatchResult::Lose);
    ASSERT_TRUE(Battle::IsOut());
    ASSERT_TRUE(RunTo([this] { return landings > 0; }, 60));
    EXPECT_TRUE(Battle::IsOut());
}

TEST_F(FlightTests, WhoeverLeavesInTheAirRunsAsAlwaysAfterwards) {
    // Leaving loads this scene, so an empty one is enough to arrive in.
    Write("Scenes/GaragePlayer.xml", "<scene/>");
    const float runs = PlayerSpeedController::GetPlayerSpeed();
    ASSERT_TRUE(MayJumpWithin(30));
    flight->Jump();
    Run(1);
    flight->Jump();
    Run(1);
    // The speed is raised to 2.5 times under the open parachute. It is read through a static call
    // and outlives the battle, so leaving in the air has to restore it too.
    EXPECT_EQ(PlayerSpeedController::GetPlayerSpeed(), runs * 2.5f);
    Battle::Leave();
    ASSERT_TRUE(RunTo([] { return Scenes::Active().Name() == "GaragePlayer"; }, 20));
    RunFrames(2);
    EXPECT_EQ(PlayerSpeedController::GetPlayerSpeed(), runs);
}

TEST_F(FlightTests, OthersAreSeenAsTheyFall) {
    AnnaMakes(annas, "Player", {0, 200, 5});
    RunFrames(3);
    anna.Call(annas, "Jump");  // in the village; after a gap in the network it comes with her fall
    // The extra data names her parachute and trail. As trail 16 is not only for the arms, her suit
    // gets four emitters.
    AnnaMakes(annas + 1, "BattleRoyale/FallingPlayer", {0, 200, 5}, {"Flier_1", "Trail_16"});
    RunFrames(3);
    ASSERT_EQ(Scenes::FindAll<TrailPlayer>().size(), 1u);
    const Ref<PlayerManager_2> her = Scenes::FindAll<TrailPlayer>()[0]->Object()->GetAbove<PlayerManager_2>();
    ASSERT_TRUE(her && her != me);
    EXPECT_EQ(her->playerSuit->Object()->GetAllBelow<Particles>().size(), 4u);
    EXPECT_EQ(her->playerSuit->animator->State(0), "free-fall");
    anna.Call(annas + 1, "Open", {true});
    RunFrames(3);
    EXPECT_EQ(her->playerSuit->animator->State(0), "glide");
    EXPECT_EQ(Scenes::FindAll<Parashute>().size(), 1u);
    // Nobody folds her parachute when she goes: her objects vanish with her, and the local player
    // must not be taken for flying because of them.
    anna.client->LeaveRoom();
    RunFrames(3);
    EXPECT_EQ(InTheAir(), 0u);
    EXPECT_FALSE(me->isFlying);

    const Ref<SceneObject> figure = Make("Figure");
    EXPECT_FALSE(Parashute::InstantiateOffline("../Player", figure))
        << "names of others only choose what the tables have";
    // This name is in the tables, but in the slot of the parachutes, so it can't serve as a trail.
    EXPECT_FALSE(TrailPlayer::SpawnTrails("Flier_1", figure, true));
}

TEST_F(FlightTests, ANewPlayerHasThePlainOnes) {
    using Equip = BattleRoyaleEquipData;
    EXPECT_TRUE(
        Equip::IsUserHaveItem(0) && Equip::IsUserHaveItem(14) && Equip::IsItemEquip(0) && Equip::IsItemEquip(14));
    // The plain ones don't count here: both questions ask for something beyond them, although
    // numbers 0 and 14 are owned and worn.
    EXPECT_FALSE(Equip::IsUserHaveFlier() || Equip::IsUserHaveLine() || Equip::IsUserHaveItem(16));
    Equip::Equip(1);
    EXPECT_EQ(Equip::CurFlierID(), 0) << "he doesn't own it";
    // Adding an item also puts it on. Taking the trail off falls back to the plain 14, so there is
    // one at any time.
    Equip::AddItem(16);
    EXPECT_EQ(Equip::CurTrailID(), 16);
    EXPECT_TRUE(Equip::IsUserHaveLine());
    Equip::UnEquipTrail();
    EXPECT_EQ(Equip::CurTrailID(), 14);
    // A number that the tables don't know is not added, so it can't be worn later either.
    Equip::AddItem(99);
    EXPECT_FALSE(Equip::IsUserHaveItem(99));
}
