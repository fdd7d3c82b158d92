/*
 * Plays through the moving and reacting parts of maps: doors, lifts, triggers, portals, fans and
 * things that hover or fall. Each test writes or copies a small object, brings the player or a
 * thing to it, lets time pass and compares positions and states. Put places the player and lets a
 * moment go by, while Pass runs a chosen frame rate, so that doors and lifts can be held to the
 * same result at few and at many frames a second. Most things stand at x = 20, so a player at the
 * origin is out of their reach.
 */
#include "BasketbollRing.h"
#include "CharacterWorld.h"
#include "CubeTrigger.h"
#include "Maps.h"
#include "OrbEffect.h"
#include "PlatformMove.h"
#include "PlayerHealth.h"
#include "QelTween.h"
#include "SetKinematicObject.h"
#include "Teleport.h"
#include "TriggersDoors.h"
#include "VentilatorForce.h"

namespace {
    struct MapMechanicsTests : CharacterWorld {
        // The 0.1 s gives triggers time to notice that he has come or gone, so a test can read the
        // result right after the call.
        void Put(const Vector3& place) {
            me->Object()->SetPosition(place);
            Run(0.1);
        }
        static void Pass(double seconds, int framesASecond) {
            // The number of frames is cut to a whole one: 0.5 s at 20 a second are 10 frames, and
            // 0.02 s at 60 are int(1.2) = 1.
            for (int i = 0; i < int(seconds * framesASecond); i++) Frame::Run(1.0 / framesASecond);
        }
    };
}

// The three kinds: how far from shut a leaf is when it is open,
// and whether one can walk through a leaf that stands open.
TEST_F(MapMechanicsTests, DoorsOpenForPlayersAndCloseBehindThem) {
    // The last value is the way a leaf slides in its own axes. Zero stands for the leaf that turns
    // instead, and the loop below uses it to choose the checks for turning.
    const std::tuple<const char*, int, Vector3> doors[] = {
        {"singleSlidedDoor", 1, Vector3::Forward},
        {"doubleSlidedDoor", 1, Vector3::Forward},
        {"doubleSlidedDoor", 2, Vector3::Right},
        {"singleRotatingDoor", 1, Vector3::Zero},
    };
    for (const int frames : {20, 60})
        for (const auto& [type, leaves, way] : doors) {
            SCOPED_TRACE(std::string(type) + " " + std::to_string(leaves) + ", " + std::to_string(frames));
            const std::string leaf = R"(<object rotation="-90 0 0"><BoxCollider/></object>)";
            // Kind, leaves and frame rate are all part of the name, so no case can get an object
            // written for another.
            const std::string name = "Test/" + std::string(type) + std::to_string(leaves) + std::to_string(frames);
            const std::string trigger = R"(<TriggersDoors triggerType=")" + std::string(type) +
                R"("/><BoxCollider _trigger="true" size="2 2 2"/>)";
            Write(name + ".xml", R"(<object layer="2">)" + trigger + leaf + (leaves > 1 ? leaf : "") + "</object>");
            const Ref<TriggersDoors> door = Copy(name, Vector3(20, 1, 0))->Get<TriggersDoors>();
            const Ref<SceneObject> first = door->Object()->Child(0);
            // Taken while the player has not yet come near, as both the open and the shut position
            // are measured against it.
            const Pose shut = first->LocalPose();
            Put({0, 0, 0});
            EXPECT_TRUE(door->IsClosed());
            Put({20, 0, 0});
            EXPECT_FALSE(door->IsClosed());
            Pass(0.5, frames);
            // Turned by -90 degrees about x, a leaf's Forward points up, so such a leaf rises by
            // openDistance, while Right still points sideways. For the turning leaf the product is
            // zero: it must stay in its place.
            const Vector3 open = shut.position + shut.rotation * way * door->openDistance;
            EXPECT_NEAR(Vector3::Distance(first->LocalPosition(), open), 0, 0.03f);
            if (way == Vector3::Zero) {
                EXPECT_NEAR(Vector3::Angle(first->Right(), door->Object()->Right()), 90, 5);
                EXPECT_NEAR(Vector3::Angle(first->Forward(), Vector3::Up), 0, 1) << "it turns about its own z axis";
                EXPECT_FALSE(first->Get<BoxCollider>()->IsEnabled());
            }
            Put({0, 0, 0});
            Pass(2.1, frames);
            // Compared exactly, not nearly: a leaf has to end on its very starting position, or
            // small errors would add up each time the door is used.
            EXPECT_EQ(first->LocalPosition(), shut.position);
            EXPECT_TRUE(first->Get<BoxCollider>()->IsEnabled());
            // The next door is put in the same spot and must not share it with this one.
            door->Object()->DestroyNow();
        }
}

// The bang comes 0.2 s into the sound.
TEST_F(MapMechanicsTests, ADoorBangsWhenItIsShut) {
    const Ref<SceneObject> door = Copy("World/HouseDoor", Vector3(20, 0, 0)), leaf = door->Child(0);
    const Vector3 shut = leaf->LocalPosition();
    Put({20, 0, 0});
    Pass(2, 60);
    Put({0, 0, 0});
    const auto isHeard = [] { return IsHeard("things/door-close"); };
    // Each step is a single frame, so the loop stops within a frame of the sound's start. It gives
    // up after 60 frames, one second.
    for (int i = 0; i < 60 && !isHeard(); i++) Pass(0.02, 60);
    ASSERT_TRUE(isHeard());
    Pass(0.2, 60);
    // The leaf may still be moving when the sound starts, but it has to be within 8 cm of shut
    // when the bang is heard.
    EXPECT_NEAR(Vector3::Distance(leaf->LocalPosition(), shut), 0, 0.08f);
}

TEST_F(MapMechanicsTests, PlatformsCarryAndReturnAndPressNobodyIntoTheGround) {
    for (const int frames : {20, 60})
        for (const bool waits : {true, false}) {
            SCOPED_TRACE((waits ? "waits for somebody, " : "always goes, ") + std::to_string(frames));
            const std::string name = "Test/Lift" + std::to_string(waits) + std::to_string(frames);
            const std::string whether = waits ? "true" : "false";
            // The collider's top is level with the object's own position (-0.1 + 0.2 / 2 = 0), so
            // the heights of lift and player can be compared directly. The trigger reaches from
            // 0.1 to 1.9 above it.
            Write(name + ".xml",
                R"(<object><PlatformMove moveDistance="0 6 0" _body="." workOnCollide=")" + whether +
                    R"("/><Rigidbody _kinematic="true"/><BoxCollider center="0 -0.1 0" size="3 0.2 3"/>
                <object layer="2"><BoxCollider _trigger="true" center="0 1 0" size="2 1.8 2"/></object></object>)");
            // He is sent away before the lift exists, or a lift that waits for somebody could
            // start at once.
            Put({20, 0, 0});
            const Ref<SceneObject> lift = Copy(name, Vector3(0, 0.2f, 0));
            Run(0.1);
            if (waits) EXPECT_NEAR(lift->Position().y, 0.2f, 0.001f);
            // A lift that always goes has already left 0.2, so he is set 5 cm above wherever it is
            // now.
            me->Object()->SetPosition({0, lift->Position().y + 0.05f, 0});
            float highest = 0;
            for (int i = 0; i < 5 * frames; i++) {
                Frame::Run(1.0 / frames);
                EXPECT_NEAR(me->Object()->Position().y, lift->Position().y, 0.15f);
                // The first fifth of a second is left out, 4 frames at 20 or 12 at 60, because his
                // figure may need it to settle after the jump.
                if (i > frames / 5)
                    EXPECT_NEAR(me->Object()->Child("Suit")->LocalPosition().y, 0, 0.1f) << "his figure stands on it";
                highest = std::max(highest, lift->Position().y);
            }
            // It starts at 0.2 and travels 6, so its top is 6.2.
            EXPECT_NEAR(highest, 6.2f, 0.01f);
            // Now the player is below.
            Put({0, 0, 0});
            Pass(12, frames);
            // With somebody beneath it the lift has to halt above his head, and he must not be
            // pushed below the ground either.
            EXPECT_GT(lift->Position().y, 1.8f);
            EXPECT_NEAR(me->Object()->Position().y, 0, 0.05f);
            me->Object()->SetPosition({20, 0, 0});
            // The lowest point is kept rather than the last one, since a lift that always goes may
            // be on its way up again when the time is over. 9 is above anything it reaches.
            float lowest = 9;
            for (int i = 0; i < 12 * frames; i++) {
                Frame::Run(1.0 / frames);
                lowest = std::min(lowest, lift->Position().y);
            }
            EXPECT_NEAR(lowest, 0.2f, 0.01f);
            lift->DestroyNow();
        }
}

// On the island others no longer see him, while his own game goes on around him.
TEST_F(MapMechanicsTests, TheDeadHoldUpNoLiftAndNoDoor) {
    Write("Test/Lift.xml",
        R"(<object><PlatformMove moveDistance="0 6 0" _body="."/><Rigidbody _kinematic="true"/>
        <BoxCollider center="0 -0.1 0" size="3 0.2 3"/>
        <object layer="2"><BoxCollider _trigger="true" center="0 1 0" size="2 1.8 2"/></object></object>)");
    const Ref<SceneObject> lift = Copy("Test/Lift", Vector3(0, 0.2f, 0));
    for (const bool isBelow : {true, false}) {
        SCOPED_TRACE(isBelow ? "below it" : "on it");
        Put({0, 0.25f, 0});
        Pass(5, 30);
        // A living player here would keep the lift up, as the test before this one shows. In the
        // other round he falls while he rides on it.
        if (isBelow) Put({0, 0, 0});
        me->FallDown({});
        Pass(12, 30);
        EXPECT_NEAR(lift->Position().y, 0.2f, 0.01f);
        // The next round, and the door after the last one, need a living player to set them going.
        me->Rebirth(true);
    }
    const Ref<TriggersDoors> door = Copy("World/HouseDoor", Vector3(20, 0, 0))->Get<TriggersDoors>();
    Put({20, 0, 0});
    ASSERT_FALSE(door->IsClosed());
    // The test does not move him out of the doorway, so the door has to close because of his state
    // and not because he left.
    me->FallDown({});
    Pass(0.2, 30);
    EXPECT_TRUE(door->IsClosed());
}

TEST_F(MapMechanicsTests, ACubeAnswersOnlyActivators) {
    Write("Test/Cube.xml",
        R"(<object name="Cube"><BoxCollider _trigger="true"/><CubeTrigger><eventToCall target="Lamp" call="SetActive" value="true"/></CubeTrigger>
        <object name="Lamp" active="false"/></object>)");
    Write("Test/Stone.xml", R"(<object><BoxCollider/><Rigidbody _kinematic="true"/><CubeTrigger/></object>)");
    // It differs from the stone in isActivator alone, so nothing else can explain why the lamp
    // goes on.
    Write("Test/Activator.xml",
        R"(<object><BoxCollider/><Rigidbody _kinematic="true"/><CubeTrigger isActivator="true"/></object>)");
    const Ref<SceneObject> cube = Copy("Test/Cube", Vector3(20, 5, 0)), lamp = cube->Child("Lamp");
    Copy("Test/Stone", Vector3(20, 5, 0));
    Run(0.1);
    EXPECT_FALSE(lamp->IsActive());
    Copy("Test/Activator", Vector3(20, 5, 0));
    Run(0.1);
    EXPECT_TRUE(lamp->IsActive());
}

TEST_F(MapMechanicsTests, ThingsHoverAndDriftAndEnd) {
    const Ref<SceneObject> orb = Make();
    orb->SetPosition({0, 10, 0});
    orb->Add<OrbEffect>();
    Run(1);
    // Both start outside the range to be found, so the first frame replaces them. The orb should
    // swing half a metre either way around 10.
    float low = 99, high = 0;
    for (int i = 0; i < 90; i++) {
        RunFrames(1);
        low = std::min(low, orb->Position().y);
        high = std::max(high, orb->Position().y);
    }
    EXPECT_NEAR(low, 9.5f, 0.01f);
    EXPECT_NEAR(high, 10.5f, 0.01f);

    Write("Test/Leaf.xml", R"(<object rotation="0 90 0"><QelTween moveMe="0 0 1" destroyAfter="2"/></object>)");
    const Ref<SceneObject> leaf = Copy("Test/Leaf", {Vector3(), Quaternion::Euler(0, 90, 0)});
    Run(1);
    // moveMe counts in the leaf's own axes and by the second: its z axis, turned 90 degrees about
    // y, points along x, so one second brings it to x = 1.
    EXPECT_NEAR(leaf->Position().x, 1, 0.05f);
    Run(1.1);
    // 1 + 1.1 s is past the 2 s of destroyAfter, and a Ref to a destroyed object tests as false.
    EXPECT_FALSE(leaf);
}

TEST_F(MapMechanicsTests, ARingCheersForABallAndNothingElse) {
    Write("Test/Ring.xml", R"(<object><BoxCollider _trigger="true" size="0.4 0.1 0.4"/><BasketbollRing/></object>)");
    Write("Test/Pebble.xml", R"(<object><Rigidbody/><SphereCollider _radius="0.1"/></object>)");
    Copy("Test/Ring", Vector3(20, 3, 0));
    Run(PlayerHealth::GOD_DURATION_TEAM_MODE);  // until then the player has a shield around him
    const auto effectsOf = [](const char* thrown) {
        const int before = Effects::Count();
        Copy(thrown, Vector3(20, 4, 0));
        // A fall of 1 m takes about 0.45 s under ordinary gravity, so whatever is thrown has gone
        // through the ring by the time the effects are counted.
        Run(0.5);
        return Effects::Count() - before;
    };
    EXPECT_EQ(effectsOf("Test/Pebble"), 0);
    EXPECT_GT(effectsOf("Whizzbangs/Basketball"), 10);
}

// It moves 10 m between two steps, and the wall is 20 cm thick.
TEST_F(MapMechanicsTests, WhatIsMovedFastStopsAtAWallOnceItIsSetDown) {
    Write("Test/Wall.xml", R"(<object><BoxCollider size="4 9 0.2"/></object>)");
    Copy("Test/Wall", Vector3(20, 2, 10));
    Write("Test/Ball.xml",
        R"(<object><BoxCollider size="0.2 0.2 0.2"/><Rigidbody _kinematic="true"/><SetKinematicObject/><DontGoThroughThings enabled="false"/></object>)");
    for (const bool isSetDown : {false, true}) {
        const Ref<SceneObject> ball = Copy("Test/Ball", Vector3(20, 2, 5));
        if (isSetDown) ball->Get<SetKinematicObject>()->SetKinematicTrue();
        Run(0.04);
        ball->SetPosition({20, 2.5f, 15});
        Run(0.04);
        // The wall's near side is at 10 - 0.1 = 9.9 and half the ball is 0.1, so it rests at 9.8.
        // One that is not set down stays at 15, where it was put.
        EXPECT_NEAR(ball->Position().z, isSetDown ? 9.8f : 15, 0.1f);
        ball->DestroyNow();
    }
}

TEST_F(MapMechanicsTests, WhatFallsOutOfTheMapStandsAtItsPlaceAgain) {
    const Vector3 place{20, 3, 0};
    const Ref<SceneObject> crate = Copy("Playground/Crate", place);
    RunFrames(1);
    crate->SetPosition({90, Maps::LowestHere() + 1, 0});
    crate->Get<Rigidbody>()->SetVelocity({0, -9, 0});
    // At 9 m/s it sinks about 0.45 m in this time and is still above the lowest height, so the
    // next check must find it down there and not yet brought back.
    Run(0.05);
    EXPECT_LT(crate->Position().y, 0);
    EXPECT_TRUE(RunUntil([&] { return Vector3::Distance(crate->Position(), place) < 0.1f; }));
}

TEST_F(MapMechanicsTests, AFanLiftsWhoeverComesOverItAndLetsHimDownBesideIt) {
    Write("Test/Fan.xml",
        R"(<object><BoxCollider _trigger="true" center="0 15 0" size="3 30 3"/><VentilatorForce/></object>)");
    Copy("Test/Fan", Vector3(20, 0, 0));
    Put({20, 0, 0});
    float highest = 0, lowest = 99;
    for (int i = 0; i < 20 * 30; i++) {
        Run(1 / 30.);
        const float height = me->Object()->Position().y;
        highest = std::max(highest, height);
        // Counted only once he has been above 14, or the ground he started from would be the
        // lowest point. What remains is how far he sinks between two lifts.
        if (highest > 14) lowest = std::min(lowest, height);
    }
    EXPECT_NEAR(highest, 15, 1);
    EXPECT_NEAR(lowest, 7, 1);
    // The fan's column spans x from 18.5 to 21.5, so here nothing holds him and he drops the 5 m.
    Put({10, 5, 0});
    Run(2);
    EXPECT_NEAR(me->Object()->Position().y, 0, 0.1f);
}

TEST_F(MapMechanicsTests, APlaceCarriesPlayersToAnotherOne) {
    Write("Test/Gate.xml",
        R"(<object><BoxCollider _trigger="true" size="2 2 2"/><Teleport getChildrenAsPoints="true"/><object position="0 0 30" rotation="0 90 0"><Model/></object></object>)");
    const Ref<SceneObject> gate = Copy("Test/Gate", Vector3(20, 0.2f, 0));
    // The child only marks where players arrive, so its model must not be seen in the game.
    EXPECT_FALSE(gate->Child(0)->Get<Model>()->IsEnabled());
    Put({20, 0, 0});
    // The 0.1 s within Put is enough to carry him. He takes over both the place of the child, 30
    // along z, and its turn of 90 degrees, which makes him look along x.
    EXPECT_NEAR(me->Object()->Position().z, 30, 0.1f);
    EXPECT_NEAR(me->ViewDirection().x, 1, 0.01f);
}
