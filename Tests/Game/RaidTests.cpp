/*
 * Plays out raids with real templates: drones that fetch or shoot people, crabs that glide after
 * the player, and the flagship that sends both. The fixture puts a mission in progress with one
 * hostage into the world. Tests then send drones below that mission, damage them with Hit and run
 * frames until a state or a loss of health shows. Strengths come from the shared
 * HamsterInvasionController::data, so the expected numbers follow from the values set in the
 * constructor.
 */
#include "Boss.h"
#include "CharacterWorld.h"
#include "Drone.h"
#include "Engine/Rooms/Relay.h"
#include "EvilGrenade.h"
#include "HamsterInvasionController.h"
#include "Hostage.h"
#include "Life.h"
#include "ParaHamster.h"
#include "Soldier.h"
#include "SpecialDamageGetter.h"
#include "TargetableObject.h"

// A place of rescue on the plain floor, 2 m up as if it were a roof,
// with somebody 6 m before the player and a drone that always hits.
struct Raid : CharacterWorld {
    // Heights in these tests are given from ground upwards, as the mission and its people stand on
    // it while the player is on the floor below.
    static constexpr float ground = 2, ahead = 6;
    Ref<SavePeople> mission;
    Ref<Hostage> somebody;

    Raid() {
        // Shared by the whole program, so it is written anew for each test. A test that needs
        // another value changes it after this and before it sends its drone.
        HamsterInvasionController::data = {
            .droneHp = 60,
            .droneSpeed = 6,
            .droneAccuracy = 1,
            .droneRapid = 1,
            .droneDamage = 10,
            .turretDamage = 50,
            .bossHp = 1000,
            .bossRapidHamsters = 3,
            .bossRapidParaHamsters = 1000,
            .bossDamageHamster = 20,
            .bossDamageParaHamster = 30,
        };
        mission = Make("Rescue")->Add<SavePeople>();
        mission->Object()->SetPosition({0, ground, 0});
        // Set by hand, so the raid is in progress without StartMission and whatever that would
        // bring along.
        mission->state = SavePeople::State::PROCESS;
        somebody = Copy("Story/Hostage", At({0, ground, ahead}, {}, mission->Object()))->Get<Hostage>();
    }
    // Puts the drone below the mission before PrepareMission runs, and switches its state last,
    // when its specs are set. A second call prepares the same mission again, with the earlier
    // drones still below it.
    Ref<Drone> Send(const Vector3& place, Drone::State state = Drone::State::SEARCH_TARGET) {
        const Ref<Drone> drone = Copy("Story/Drone", At(place, {}, mission->Object()))->Get<Drone>();
        mission->PrepareMission();
        drone->SetupSpecs();
        drone->SwitchState(state);
        return drone;
    }
    static float HeightOf(const Ref<Drone>& drone) { return drone->Object()->Position().y - ground; }
    // Takes the way of the player's own shots: the damage goes to the SpecialDamageGetter below
    // the object, with the local player as its source and a point of impact 1 above the body.
    static void Hit(const Ref<SceneObject>& whom, float damage) {
        const Ref<SpecialDamageGetter> body = whom->GetBelow<SpecialDamageGetter>();
        body->TakeDeflectDamage(
            damage, Relay::LocalPlayer(), {.point = body->Object()->Position() + Vector3::Up}, "Weapon_23");
    }
    static float Health() { return Life::Mine().Health(); }
};

TEST_F(Raid, ADroneCarriesSomebodyOff) {
    Copy("Story/Hostage", At({0, ground, -40}, {}, mission->Object()))->Get<Hostage>()->targeted = true;  // one is left
    const Ref<Drone> drone = Send({0, ground, 20}, Drone::State::FLY_IN);
    // It was sent to a place on the ground, yet it is already this high before a frame has run, so
    // the height belongs to FLY_IN and not to the place.
    EXPECT_GT(HeightOf(drone), 20) << "it comes out of the sky";
    // Held apart from the drone and the hostage, because the last wait asks these references
    // whether the objects still exist.
    const Ref<SceneObject> ship = drone->Object(), victim = somebody->Object();
    ASSERT_TRUE(RunUntil([&] { return drone->Now() == Drone::State::MOVE_TO_HOSTAGE; }));
    EXPECT_TRUE(somebody->targeted);
    ASSERT_TRUE(RunUntil([&] { return drone->Now() == Drone::State::KIDNAP; }));
    EXPECT_NEAR(HeightOf(drone), 5, 0.7f);
    EXPECT_TRUE(somebody->kidnapped);
    ASSERT_TRUE(RunUntil([&] { return drone->IsShielded(); }));
    EXPECT_GT(HeightOf(drone), 16);
    EXPECT_NEAR(Vector3::Distance(victim->Position(), ship->Position()), 3.5f, 0.5f);
    EXPECT_EQ(mission->kidnappedPeople, 1);
    EXPECT_EQ(HamsterInvasionController::allKidnapped, 1);
    // Far more than its 60 hp, so only the shield can explain that it is still there.
    Hit(ship, 1000);
    EXPECT_TRUE(drone) << "now nothing hurts it";
    const Sound* const answer = Sound::Find("story/shield");
    EXPECT_EQ(std::ranges::count(Sounds::Now(), answer, &Sounds::Heard::sound), 1) << "and he hears so";
    EXPECT_FALSE(ship->Get<TargetableObject>()->IsEnemy());
    EXPECT_TRUE(RunUntil([&] { return !ship && !victim; }));
    // A drone that gets away with its victim counts as done for the mission, but not as a kill of
    // the player's: allKills stays at 0.
    EXPECT_EQ(mission->killedDrones, 1) << "it is gone";
    EXPECT_EQ(HamsterInvasionController::allKills, 0);
}

TEST_F(Raid, WhoeverFallsOutOfItsBeamIsFree) {
    const Ref<Drone> drone = Send({0, ground + 5, 8});
    ASSERT_TRUE(RunUntil([&] { return drone->Now() == Drone::State::FLY_UP; }));
    // 59 of 60 hp leave it 1, so it still holds its victim. The next hit of 1 brings it down,
    // which shows that hits add up exactly.
    Hit(drone->Object(), 59);
    EXPECT_TRUE(somebody->kidnapped);
    Hit(drone->Object(), 1);
    RunFrames(2);
    EXPECT_FALSE(drone);
    EXPECT_FALSE(somebody->kidnapped || somebody->targeted);
    EXPECT_EQ(mission->kidnappedPeople, 0);
    EXPECT_EQ(mission->killedDrones, 1);
    EXPECT_EQ(HamsterInvasionController::allKills, 1);
    EXPECT_EQ(ParaHamster::AllInScene().size(), 1u) << "somebody was in it";
}

TEST_F(Raid, WhoeverItOnlyFliesToMayBeTakenByAnother) {
    const Ref<Drone> drone = Send({0, ground + 5, 30});
    ASSERT_TRUE(RunUntil([&] { return drone->Now() == Drone::State::MOVE_TO_HOSTAGE; }));
    Hit(drone->Object(), 100);
    RunFrames(2);
    EXPECT_FALSE(drone);
    EXPECT_FALSE(somebody->targeted);
    // There is just one hostage, so the second drone can only choose the same one, and only if the
    // fallen drone has let go of its claim.
    const Ref<Drone> next = Send({0, ground + 5, 20});
    EXPECT_TRUE(RunUntil([&] { return next->Now() == Drone::State::MOVE_TO_HOSTAGE; }));
}

TEST_F(Raid, DronesThatAreDisturbedTurnOnThePlayer) {
    const Ref<Soldier> soldier = Copy("Story/Soldier", At({4, ground, 10}, {}, mission->Object()))->Get<Soldier>();
    // Marked as taken, so the drones leave the hostage alone and shoot at the soldier instead.
    somebody->targeted = true;
    const Ref<Drone> one = Send({0, ground + 5, 12}), other = Send({6, ground + 5, 12});
    ASSERT_TRUE(RunUntil([&] { return soldier->target != nullptr; })) << "he knows who shot at him";
    EXPECT_EQ(Health(), 100);
    Hit(one->Object(), 5);
    // Only the first drone was hit, with 5 of its 60 hp, and yet the other turns on the player
    // too.
    EXPECT_EQ(other->Aim(), Drone::TargetType::PLAYER);
    EXPECT_EQ(one->Now(), Drone::State::ATTACK_TARGET);
    EXPECT_TRUE(RunUntil([] { return Health() < 100; }));
    // Both must be gone before the roof is tested, or their shots would cost health that the drone
    // above is blamed for.
    one->Object()->DestroyNow();
    other->Object()->DestroyNow();

    const Ref<SceneObject> roof = Make("Roof");
    // Between the drone, at a height of 10, and the player on the floor.
    roof->SetPosition({0, 3.4f, 0});
    roof->Add<BoxCollider>()->SetSize({30, 0.2f, 30});
    const Ref<Drone> above = Send({0, ground + 8, 0});
    Run(0.5);
    above->SetTarget(me->Object(), Drone::TargetType::PLAYER);
    // Not 100 any more, since the drones before have hit him, so the roof is judged by a change
    // and not by a fixed number.
    const float before = Health();
    Run(6);
    EXPECT_EQ(Health(), before) << "nothing gets through a roof";
    roof->Destroy();
    EXPECT_TRUE(RunUntil([&] { return Health() < before; }));
}

TEST_F(Raid, SomeGoForThePlayerThoughASoldierIsThere) {
    const Ref<Soldier> soldier = Copy("Story/Soldier", At({4, ground, 10}, {}, mission->Object()))->Get<Soldier>();
    somebody->targeted = true;
    // Set before Send, so that it is there when the drone gets its specs and its first target.
    // With 1 it picks the player although a soldier is near.
    HamsterInvasionController::data.droneHunts = 1;
    const Ref<Drone> drone = Send({0, ground + 5, 12});
    EXPECT_TRUE(RunUntil([] { return Health() < 100; }));
    EXPECT_FALSE(soldier->target) << "nobody has shot at him";
    // Free again in the middle of the fight, so the drone has to drop the player for a target that
    // it already passed over once.
    somebody->targeted = false;
    EXPECT_TRUE(RunUntil([&] { return drone->Aim() == Drone::TargetType::HOSTAGE; }))
        << "whom it can fetch comes first";
}

TEST_F(Raid, OneSeesHalfASecondBeforeThatADroneShoots) {
    const Ref<SceneObject> ship = Copy("Story/Drone", Vector3(0, 5, 5));
    const Ref<DroneGun> gun = ship->GetBelow<DroneGun>();
    int shots = 0;
    gun->onShot.Add([&](bool) { shots++; });
    // The counts below are running totals. The first shot falls between 0.44 and 0.64 s, when the
    // aim has been seen for half a second; nothing follows up to 2.14 s, and the second shot comes
    // before 3.04 s.
    gun->rapidDefault = 2;
    gun->target = me->Object();
    const auto shoot = [&](double seconds) {
        // Asks for a shot in each frame, as a drone that keeps attacking would; the gun alone
        // decides when one leaves it.
        for (double end = Time::Now() + seconds; Time::Now() < end; RunFrames(1)) gun->Shoot();
        return shots;
    };
    EXPECT_EQ(shoot(0.44), 0);
    EXPECT_EQ(shoot(0.2), 1);
    EXPECT_EQ(shoot(1.5), 1);
    EXPECT_EQ(shoot(0.9), 2);
}

TEST_F(Raid, ADroneThatAimsAtThePlayerIsLouderThanOneThatAimsAtOthers) {
    const Ref<DroneGun> gun = Copy("Story/Drone", Vector3(0, 5, 5))->GetBelow<DroneGun>();
    // Three seconds between the shots let the gun get ready and the sounds of the last one fade.
    // So it doesn't matter which of the two calls below runs first, which C++ leaves open.
    const auto loudness = [&](const Ref<SceneObject>& target) {
        gun->target = target;
        Run(3);
        gun->Shoot();
        RunFrames(2);
        float loudest = 0;
        for (const Sounds::Heard& heard : Sounds::Now())
            if (heard.sound->name == "story/drone/aim") loudest = std::max(loudest, heard.loudness);
        return loudest;
    };
    EXPECT_GT(loudness(me->Object()), 2 * loudness(somebody->Object()));
}

TEST_F(Raid, ACrabGlidesAfterThePlayer) {
    // Two crabs for two questions: this one is shot down on its way, the other is left alone until
    // it reaches the player.
    const Ref<ParaHamster> shot = ParaHamster::Make({0, 12, 15}, {}, 30, 7);
    const Ref<ParaHamster> comes = ParaHamster::Make({8, 9, 0}, {}, 30, 7);
    Run(0.5);
    EXPECT_GT(shot->Object()->Position().y, 12) << "first it rises";
    Hit(shot->Object(), 10);
    RunFrames(2);
    EXPECT_TRUE(shot) << "and nothing hurts it";
    // About two seconds after its start it glides, and now the same 10 that did nothing during the
    // climb destroys it.
    Run(1.5);
    EXPECT_TRUE(shot->IsGliding());
    Hit(shot->Object(), 10);
    RunFrames(2);
    EXPECT_FALSE(shot);
    EXPECT_EQ(Health(), 100);
    EXPECT_TRUE(RunUntil([&] { return !comes; }));
    EXPECT_LT(Health(), 100);
}

TEST_F(Raid, ManyLightHitsHurtTheFlagshipMore) {
    const Ref<SceneObject> ship = Copy("Story/Boss", Vector3(0, 20, 40));
    const Ref<Boss> boss = ship->Get<Boss>();
    // Gives it the bossHp of 1000 from the fixture, from which the numbers below count down.
    boss->SetupSpecs();
    Hit(ship, 40);
    EXPECT_EQ(boss->hp, 1000) << "it sleeps";
    boss->ForceEnable();
    Hit(ship, 40);
    // A hit of 40 counts in full, 1000 - 40 = 960. One of 100 takes only 20, which leaves 940, and
    // the turret takes its turretDamage of 50, which leaves 890.
    EXPECT_EQ(boss->hp, 960);
    Hit(ship, 100);
    EXPECT_EQ(boss->hp, 940);
    boss->TurretAttack(ship->Position());
    EXPECT_EQ(boss->hp, 890);
    ASSERT_TRUE(RunUntil([] { return !Scenes::FindAll<EvilGrenade>().empty(); })) << "it throws crabs";
    EXPECT_TRUE(RunUntil([] { return Health() < 100; }));
    EXPECT_TRUE(IsHeard("body/blast")) << "no bullet";
}

TEST_F(Raid, TheFlagshipCallsDronesBehindItsShield) {
    const Ref<SceneObject> ship = Copy("Story/Boss", Vector3(0, 20, 40));
    const Ref<Boss> boss = ship->Get<Boss>();
    boss->SetupSpecs();
    boss->ForceEnable();
    // Hits the ship until its hp is down to the limit or a shield goes up. Without the second
    // condition the loop would not end, because a shielded ship loses nothing.
    const auto lose = [&](float until) {
        while (boss->hp > until && !boss->IsImmortal()) boss->Hitted(50, ship->Position());
    };
    size_t drones = 0;
    // Each number times 3 is what one shield brings: 3, 6, 9 and 9 drones. Nobody shoots them
    // down, so the scene holds 3, 9, 18 and at last 27.
    for (const size_t wave : {1, 2, 3, 3}) {
        lose(0);
        ASSERT_TRUE(boss->IsImmortal());
        const float left = boss->hp;
        Hit(ship, 40);
        EXPECT_EQ(boss->hp, left);
        EXPECT_FALSE(ship->Get<TargetableObject>()->IsEnemy());
        // Longer than the shield lasts, and long enough for the whole wave to be there.
        Run(4.2);
        EXPECT_FALSE(boss->IsImmortal());
        EXPECT_EQ(Drone::AllInScene().size(), drones += wave * 3);
    }
    // After the fourth shield no other one stops the hits, so this time the loop gets down to 0.
    lose(0);
    EXPECT_EQ(boss->Now(), Boss::State::DIED);
    const float high = ship->Position().y;
    Run(5);
    EXPECT_LT(ship->Position().y, high - 3) << "it sinks";
}
