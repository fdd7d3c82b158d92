/*
 * Lets hostages, a soldier and a turret act on a small stage while the test plays the drones'
 * part. The fixture writes the stage as XML, copies it into the scene and finds an actor by its
 * type with Get. The drone and the boss are disabled there, so they change state or place when a
 * test does it for them. The tests then switch states, run time on and compare moods, positions,
 * rounds and rockets, often just before and just after a change is due.
 */
#include "Boss.h"
#include "Drone.h"
#include "Engine/Drawing/Surroundings.h"
#include "Engine/Physics/MeshCollider.h"
#include "GameWorld.h"
#include "HamsterInvasionController.h"
#include "Hostage.h"
#include "Life.h"
#include "Soldier.h"
#include "Turret.h"

// The sand of the arena with three places to run between, and ships that only do what the test says.
struct StoryActors : LoggedInWorld {
    Ref<SceneObject> stage;

    StoryActors() {
        GameData::Load(R"({"PlayerGuns":{"Weapon_24":{"Slot":"3","model":"rifle","kind":"Gun","reload":"2"}}})");
        const Ref<SceneObject> map = Make("Map");
        map->Add<::Model>()->SetPath("arena");
        map->Add<MeshCollider>();
        map->Add<Surroundings>()->map = "arena";
        Write("Test/Stage.xml", R"(<object name="Stage">
            <object name="Ways"><object position="-4 0 9"/><object position="4 0 9"/><object position="0 0 14"/></object>
            <object name="Baker" template="Story/Hostage" position="0 0 11"><Hostage waypointsParent="../Ways"/></object>
            <object name="Ally" template="Story/Soldier" position="0 0 10"><Soldier waypointsParent="../Ways"/></object>
            <object name="Asleep" active="false">
                <HamsterInvasionController bossFight="Fight"/>
                <object name="Fight"><BossFight bossAI="/Boss" turrets="/Turret"/></object>
            </object>
            <object name="Turret" template="Story/Turret" position="12 0 -10"/>
            <object name="Boss" template="Story/Boss" position="0 30 40"><Boss enabled="false"/></object>
            <object name="Drone" template="Story/Drone" position="0 6 4"><Drone enabled="false"/></object>
        </object>)");
        stage = Copy("Test/Stage");
        // The controller lies below an inactive object, so the fixture itself makes it the
        // instance that the others ask for.
        HamsterInvasionController::instance = Get<HamsterInvasionController>();
        HamsterInvasionController::data.turretRapid = 60;
    }
    // Gives the first one on the stage, which suffices because each test needs one actor of a
    // kind.
    template <class T>
    Ref<T> Get() const {
        return stage->GetBelow<T>();
    }
};

TEST_F(StoryActors, RunInFearUntilTheyAreSafe) {
    const Ref<Hostage> baker = Get<Hostage>();
    baker->SwitchState(Hostage::State::PANIC_RUN);
    // Adds up the straight distance of each 0.2 s. Comparing the start with the end would prove
    // little, since he runs to and fro between three places and may end near where he began.
    float way = 0;
    for (int i = 0; i < 100; i++) {
        const Vector3 before = baker->Object()->Position();
        Run(0.2);
        way += Vector3::Distance(before, baker->Object()->Position());
        EXPECT_LT(std::abs(baker->Object()->Position().y), 0.3f);
    }
    EXPECT_GT(way, 15) << "he is on his feet nearly all the time";
    baker->SwitchState(Hostage::State::IDLE);
    // The thanks come within 1.5 s and are over 4 s later, so the mood must not stay on.
    Run(1.5);
    EXPECT_EQ(baker->Mood(), "thank");
    Run(4);
    EXPECT_EQ(baker->Mood(), "");
}

TEST_F(StoryActors, CowerBelowADroneAndThenRunOn) {
    const Ref<Hostage> baker = Get<Hostage>();
    const Ref<SceneObject> drone = Get<Drone>()->Object();
    Get<Drone>()->SwitchState(Drone::State::MOVE_TO_HOSTAGE);
    baker->SwitchState(Hostage::State::PANIC_RUN);
    // Keeps the drone 5 above him and a little aside in each frame, so he can't get out from under
    // it by running.
    const auto follow = [&] {
        drone->SetPosition(baker->Object()->Position() + Vector3{1, 5, 1});
        RunFrames(1);
    };
    follow();
    follow();
    EXPECT_EQ(baker->Mood(), "cower");
    // The drone is still above him after these frames, so what ends the cowering is time and not
    // its leaving.
    for (int i = 0; i < 150; i++) follow();
    EXPECT_NE(baker->Mood(), "cower") << "he can't stay there for ever";
}

TEST_F(StoryActors, FallToWhereTheyWereTaken) {
    const Ref<Hostage> baker = Get<Hostage>();
    baker->SwitchState(Hostage::State::PANIC_RUN);
    Run(1);
    const Vector3 taken = baker->Object()->Position();
    baker->kidnapped = baker->targeted = true;
    for (float height = 0; height < 12; height += 0.1f) {
        // The lift also drifts sideways, by about 2.4 at a height of 12. If he fell straight down
        // he would land that far from where he was taken, and the check for 0.2 would fail.
        baker->Object()->SetPosition(taken + Vector3{height * 0.2f, height, 0});
        RunFrames(1);
    }
    EXPECT_EQ(baker->Now(), Hostage::State::KIDNAPPED);
    EXPECT_EQ(baker->Mood(), "hang");
    EXPECT_GT(baker->Object()->Position().y, 11);
    baker->kidnapped = false;
    // His state is already the run again while his mood is still the fall: the way down is part of
    // PANIC_RUN, and he sets off once he has landed.
    Run(0.5);
    EXPECT_EQ(baker->Now(), Hostage::State::PANIC_RUN);
    EXPECT_FALSE(baker->targeted) << "another drone may want him";
    EXPECT_EQ(baker->Mood(), "fall");
    Run(1.7);
    EXPECT_LT(Vector3::Distance(baker->Object()->Position(), taken), 0.2f);
    Run(4);
    EXPECT_GT(Vector3::Distance(baker->Object()->Position(), taken), 0.5f) << "he runs again";
}

TEST_F(StoryActors, ComeDownBeforeTheyThank) {
    const Ref<Hostage> baker = Get<Hostage>();
    baker->SwitchState(Hostage::State::PANIC_RUN);
    baker->kidnapped = true;
    RunFrames(2);
    baker->Object()->SetPosition({0, 8, 11});
    // The state changes while he is still held, so the thanks are due before he is on the ground
    // and have to wait for it.
    baker->SwitchState(Hostage::State::IDLE);  // the last drone was that one
    baker->kidnapped = false;
    Run(3);
    EXPECT_LT(baker->Object()->Position().y, 0.2f);
    EXPECT_TRUE(RunUntil([&] { return baker->Mood() == "thank"; }));

    std::vector<std::string> said;
    Hostage::onSaid.Add(
        {baker.Get(), [&said](const Ref<SceneObject>&, const std::string& text) { said.push_back(text); }});
    Life::Mine().body = Make("Player");
    // About 40 away from him. The thanks are kept back and not lost, since they come when the
    // player stands near, and in twenty seconds they are said once.
    Life::Mine().body->SetPosition({0, 0, -30});
    Run(10);
    EXPECT_TRUE(said.empty()) << "he wants to be heard";
    Life::Mine().body->SetPosition({0, 0, 8});
    Run(10);
    EXPECT_EQ(said, std::vector<std::string>{"story.thank.baker"});
}

TEST_F(StoryActors, SoldierEmptiesHisMagazineAtTheDroneAndReloads) {
    const Ref<Soldier> soldier = Get<Soldier>();
    const Ref<Drone> drone = Get<Drone>();
    // With the drone in its first state the magazine stays at 20, though a target is set. It takes
    // a drone that attacks to make him shoot.
    soldier->SwitchState(Soldier::State::ATTACK_TARGET);
    soldier->target = drone->spaceShip;
    Run(3);
    EXPECT_EQ(soldier->Rounds(), 20) << "it only hangs there";
    drone->SwitchState(Drone::State::ATTACK_TARGET);
    soldier->target = drone->spaceShip;
    const float hp = drone->hp;
    ASSERT_TRUE(RunUntil([&] { return soldier->Rounds() < 20; }));
    // One round is gone when the clock starts. The other 19 have to last more than 3.5 s, which is
    // over 0.18 s for each.
    const double start = Time::Now();
    ASSERT_TRUE(RunUntil([&] { return soldier->IsReloading(); }));
    EXPECT_EQ(soldier->Rounds(), 0);
    EXPECT_GT(Time::Now() - start, 3.5);
    // The magazine is still empty after 2.3 s and filled by 2.8 s. He may have shot again by then,
    // hence more than 15 and not exactly 20.
    Run(2.3);
    EXPECT_EQ(soldier->Rounds(), 0);
    Run(0.5);
    EXPECT_GT(soldier->Rounds(), 15);
    // A whole magazine has cost the drone nothing: his shooting is for show, and the rescue is
    // left to the player.
    EXPECT_EQ(drone->hp, hp);
    drone->Object()->DestroyNow();
    Run(0.1);
    EXPECT_EQ(soldier->Now(), Soldier::State::LOOK_AT_PLAYER) << "none is left";
}

TEST_F(StoryActors, TurretsTakeACardAndCloseWhileADroneShootsAtThem) {
    const Ref<Turret> turret = Get<Turret>();
    // Looks for a rocket by its name in the whole scene, so it also finds those that have left the
    // turret and are still flying.
    const auto rockets = [] { return Scenes::Find("Rocket(Clone)") != nullptr; };
    // Without a card nothing happens; with two, one is taken and the waking begins at once.
    turret->CheckPlayerHasCard();
    EXPECT_EQ(turret->Now(), Turret::State::DISABLED);
    HamsterInvasionController::Fight()->cards = 2;
    turret->CheckPlayerHasCard();
    EXPECT_EQ(HamsterInvasionController::Fight()->cards, 1);
    EXPECT_EQ(turret->Now(), Turret::State::ENABLING);
    // Waking takes about two seconds: no rocket at 1.9 s, and one in the air at 2.2 s.
    Run(1.9);
    EXPECT_FALSE(rockets());
    Run(0.3);
    EXPECT_EQ(turret->Now(), Turret::State::ENABLED);
    EXPECT_TRUE(rockets());
    turret->AttackedBy(Get<Drone>());
    EXPECT_EQ(turret->Now(), Turret::State::ATTACKED_BY_DRONE);
    Run(8);
    EXPECT_FALSE(rockets()) << "those that flew have arrived";
    Get<Drone>()->Object()->DestroyNow();
    Run(0.1);
    EXPECT_EQ(turret->Now(), Turret::State::ENABLING);
    // Stops the turret in the middle of waking. The 3 s are longer than waking takes, so a wait
    // that still ran on would have enabled it by then.
    turret->SwitchState(Turret::State::DISABLED);
    Run(3);
    EXPECT_EQ(turret->Now(), Turret::State::DISABLED) << "whoever was waking it has stopped";
}
