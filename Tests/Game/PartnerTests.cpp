/*
 * Sets a computer-led player into small built scenes, lets simulated time pass and then looks at
 * where he stands, what he holds and whom he has hit. Tests of the whole mind call Run and raise
 * events such as onStorm; those of walking destroy the mind and drive a Footwork themselves, so
 * that two don't steer one player. The later fixture adds an inventory and loot to the same floor.
 * The last tests need no walking: they check levels, options and names.
 */
#include <gmock/gmock.h>

#include "AddToPlayer.h"
#include "ArmorController.h"
#include "Battle.h"
#include "BattleRoyaleEquipData.h"
#include "BlueprintController.h"
#include "BuildInGameController.h"
#include "CameraController.h"
#include "Career.h"
#include "CharacterWorld.h"
#include "Engine/Input/Input.h"
#include "Engine/Maths/Random.h"
#include "Events.h"
#include "GameMode.h"
#include "LevelController.h"
#include "LootPack.h"
#include "PartnerGames.h"
#include "PartnerLife.h"
#include "PartnerMind.h"
#include "PlayerFlightController.h"
#include "PlayerNameGenerator.h"
#include "PlayerSettings.h"
#include "PrefsControl.h"
#include "RoomClock.h"
#include "StormController.h"
#include "Tools/Panels/PanelTables.h"
#include "UserData.h"
#include "Wanted.h"
#include "WeaponData.h"

// The mind of a partner on an open floor, with nobody else in the room.
struct PartnerTests : CharacterWorld {
    // Made with the fixture, so it may act from the first frame that runs. A test that steers him
    // by itself has to destroy it first.
    Ref<PartnerMind> mind = me->Object()->Add<PartnerMind>();

    void Wall(const Vector3& place, const Vector3& size) {
        const Ref<SceneObject> wall = Make("Wall");
        wall->SetPosition(place);
        wall->Add<BoxCollider>()->SetSize(size);
    }
    // One step is 0.05 seconds of the game, so 20 of them are a second.
    static void Step(Footwork& feet, const Vector3& goal) {
        feet.GoTo(goal);
        Frame::Run(0.05);
    }
    // In place of the floor, for somebody without a mind of his own.
    void BringIsland() {
        mind->Destroy();
        Scenes::Find("Floor")->DestroyNow();
        Write(
            "Test/Island.xml", R"(<object><Model path="island"/><MeshCollider/><Surroundings map="island"/></object>)");
        Copy("Test/Island");
    }
};

TEST_F(PartnerTests, FightsWhomHeSeesButNotThroughAWall) {
    const Ref<Target> foe = PlaceAt<Target>(12);
    foe->Object()->SetLayer(Layers::Find("Bot"));
    foe->Object()->Add<TargetableObject>()->center = {};
    Wall({0, 2, 6}, {8, 6, 0.5f});
    mind->temper.courage = 1;
    me->WeaponName("Weapon_23");
    Run(0.3);
    // Hits alone wouldn't tell: a partner who fires into the wall scores none either.
    EXPECT_FALSE(me->trigger.isHeld);
    EXPECT_EQ(foe->hits, 0);

    Scenes::Find("Wall")->DestroyNow();
    // Until the partner has noticed
    for (int i = 0; i < 10; i++) {
        CameraController::instance->SetRotation({});
        RunFrames(1);
    }
    Run(3);
    EXPECT_GT(foe->hits, 0);
}

TEST_F(PartnerTests, IsInTheNextCircleBeforeTheStormIs) {
    ConfigLoader::ConfigData["ReducionDataAndroid"] = R"([{"waitTime":5,"reduceTime":10,"radius":0.5,"damage":1}])";
    Make()->Add<StormController>();
    // From the origin the next middle is 30 meters away, so he has to cover more than 20 of them
    // in 100 rounds of 0.1 seconds, that is 10 seconds.
    const ZoneCycles now{.radius = 80}, next{.plannedPosX = 30, .radius = 10};
    for (int i = 0; i < 100; i++) {
        BattleRoyaleTimer::onStorm(now, next, 0);
        Run(0.1);
    }
    EXPECT_LT(Vector3::Distance(me->Object()->Position(), {30, 0, 0}), 10);
}

// As wide as two walls that somebody has built, and he comes straight at its middle.
TEST_F(PartnerTests, GoesRoundWhatIsBuilt) {
    mind->Destroy();
    // It reaches 4 meters to either side, so the way round its end is about 16 meters instead of
    // 14. The 120 steps leave him 6 seconds for it.
    Wall({0, 2, 6}, {8, 4, 0.3f});
    Scenes::Find("Wall")->Add<DamageGetter>();
    Footwork feet(me);
    for (int i = 0; i < 120; i++) Step(feet, {0, 0, 14});
    EXPECT_TRUE(feet.IsNear({0, 0, 14})) << PrintText(me->Object()->Position());
}

// A jump on the spot is no way.
TEST_F(PartnerTests, KnowsWhenHeDoesntGetAhead) {
    mind->Destroy();
    Wall({0, 2, 2}, {60, 4, 0.3f});
    Footwork feet(me);
    for (int i = 0; i < 140; i++) Step(feet, {0, 0, 14});
    EXPECT_TRUE(feet.IsLost());
}

// Up stairs, through doors and over ledges. One in twenty may be too much for him.
TEST_F(PartnerTests, GetsToWhatLiesOnTheIsland) {
    // The time for each goal is patience + far / pace = 8 + 45 / 2 = 30.5 seconds, and one place
    // in seven is tried.
    constexpr float far = 45, pace = 2, patience = 8, each = 7;
    BringIsland();
    std::vector<Vector3> places;
    for (const LootPlace& place : LootPlace::All())
        if (place.kind != "Loot") places.push_back(place.pose.position);
    int tried = 0, missed = 0;
    for (size_t i = 0; i < places.size(); i += size_t(each), tried++) {
        // How far a start is from the wanted 45 meters: a place at 47 gives 2 and beats one at 40,
        // which gives 5. He thus starts where things can lie, and not at some point inside a rock.
        const auto away = [&](const Vector3& place) { return std::abs(Vector3::Distance(place, places[i]) - far); };
        me->Object()->SetPosition(std::ranges::min(places, {}, away) + Vector3::Up * 0.3f);
        // A new one for each goal, so that being lost on the last way doesn't count on this one.
        Footwork feet(me);
        double left = patience + far / pace;
        for (; left > 0 && Vector3::Distance(me->Object()->Position(), places[i]) > 1.2f; left -= 0.05)
            Step(feet, places[i]);
        if (left <= 0) missed++;
    }
    // Whole division: 59 tries allow 2 misses, and fewer than 20 allow none.
    EXPECT_LE(missed, tried / 20) << "of " << tried;
}

// Halfway up a rock: the next place from which a way leads anywhere is on its top, higher than he can jump.
TEST_F(PartnerTests, GetsDownFromALedgeOnWhichHeHasLanded) {
    BringIsland();
    const Vector3 goal{150, 11, 130};
    me->Object()->SetPosition({159.6f, 13.45f, 142.65f});
    Footwork feet(me);
    for (int i = 0; i < 300 && !feet.IsNear(goal); i++) {
        // Losing his way is no failure here, as long as setting off again brings him to the goal
        // within 300 steps, or 15 seconds.
        if (feet.IsLost()) feet.SetOff();
        Step(feet, goal);
    }
    EXPECT_TRUE(feet.IsNear(goal)) << PrintText(me->Object()->Position());
}

// What bars the short way can't be seen, and from where he steps aside to a longer one leads back there.
TEST_F(PartnerTests, KnowsWhenHeRunsToAndFro) {
    BringIsland();
    const Vector3 goal{-49.36f, 4, 45.08f};
    me->Object()->SetPosition({-52.6f, 7, 46});
    Footwork feet(me);
    double seconds = 0;
    // Arriving and giving up both end this in time. What fails is a full minute of walking with
    // neither.
    for (; seconds < 60 && !feet.IsNear(goal) && !feet.IsLost(); seconds += 0.05) Step(feet, goal);
    EXPECT_LT(seconds, 60) << PrintText(me->Object()->Position());
    feet.Stand();
    EXPECT_FALSE(feet.IsLost()) << "whoever rests may go on";
}

// Whoever is far away sets out sooner, but not to somebody who may still land anywhere.
TEST_F(PartnerTests, LooksForNobodyWhoIsStillInTheAir) {
    mind->Destroy();
    const Ref<SceneObject> partner = Make(), foe = PlaceAt<Target>(0)->Object();
    foe->SetLayer(Layers::Find("Bot"));
    foe->Add<TargetableObject>();
    // At 45 meters he has to let some 30 seconds go by before he searches, at 250 none. The type
    // of the list is taken from the first pair, so that one is spelled out.
    for (const auto& [away, findsWeapon] : {std::pair(45.f, 30), {250.f, 0}}) {  // meters, and seconds
        partner->SetPosition({0, 0, away});
        Wanted wanted(partner);
        // Watches for seconds + 1 rounds, so that even 0 gives it one look.
        const auto isLookedFor = [&](float height, int seconds) {
            for (int i = 0; i <= seconds; i++) {
                foe->SetPosition({i % 2 ? 20.f : 0.f, height, 0});  // he doesn't hide
                Run(1);
                wanted.Watch();
            }
            return wanted.ToSearch(1).has_value();
        };
        // These 51 seconds in the air mustn't count as waiting: at 45 meters the next 4 on the
        // ground still aren't enough, and only after 31 more does the foe have to be looked for.
        EXPECT_FALSE(isLookedFor(50, 50)) << away;
        EXPECT_EQ(isLookedFor(0, 3), !findsWeapon) << away;
        EXPECT_TRUE(isLookedFor(0, findsWeapon)) << away;
    }
}

// The same among loot, with the tables of the real game, a hatchet, and nobody who hurries him.
struct ScavengerTests : PartnerTests {
    Ref<SceneObjectInstantiater> battle;

    ScavengerTests() {
        LoadPanelTables();
        Battle::Begin(GameMode::BattleRoyale);
        ArmorController::LoadArmorList();
        Write("Test/Things.xml",
            R"(<object><NetworkView id="2" calls="CreateOnOthers DestroyOnOthers"/><SceneObjectInstantiater _view="."/><BuildInGameController/></object>)");
        battle = Copy("Test/Things")->Get<SceneObjectInstantiater>();
        WeaponData::Instance().SetEmptyInventory();
        WeaponData::Equip("BR_Weapon_82");
        me->WeaponName("BR_Weapon_82");
    }
    void Lay(const std::string& item, TYPEOBJECT type, const Vector3& place) const {
        // Containers are looked up by id, everything else by ItemID.
        battle->AddInSceneObjList(
            GameData::Whole(item, type == TYPEOBJECT::RESOURCE_CONTAINER ? "id" : "ItemID"), place, {}, type);
    }
};

TEST_F(ScavengerTests, TakesTheBetterGunAndLeavesTheWorse) {
    Lay("BR_Weapon_33", TYPEOBJECT::GUNS, {6, 0.5f, 3});
    Lay("BR_Weapon_32", TYPEOBJECT::GUNS, {-20, 0.5f, 0});
    Run(15);
    EXPECT_EQ(WeaponData::Instance().currentWeapons[2], "BR_Weapon_33");
    // Ends the test here if nothing is left, since begin() of an empty map mustn't be read in the
    // next line.
    ASSERT_EQ(battle->Things().size(), 1);
    EXPECT_EQ(battle->Things().begin()->second.item, "BR_Weapon_32");
}

// What lies outside the next circle is worth a way only while there is time for the way back.
TEST_F(ScavengerTests, LeavesAloneWhatTheStormWillHave) {
    constexpr float away = 30;
    Make()->Add<StormController>();
    Lay("BR_Weapon_33", TYPEOBJECT::GUNS, {away, 0.5f, 0});
    // The gun lies 10 meters outside the next circle. The start of shrinking is fixed before the
    // loop, so 15 seconds left become about 5 by its end. The farthest point counts, since he may
    // have turned back.
    const auto play = [&](int64_t secondsLeft) {
        const ZoneCycles now{.radius = 80};
        const ZoneCycles next{.timeToStartReduce = RoomClock::GetServerTime() + secondsLeft, .radius = 20};
        float farthest = 0;
        for (int i = 0; i < 100; i++) {
            BattleRoyaleTimer::onStorm(now, next, 0);
            Run(0.1);
            farthest = std::max(farthest, me->Object()->Position().x);
        }
        return farthest;
    };
    // The short time has to come first: in the other play he goes out to the gun, and the next one
    // would begin from there.
    EXPECT_LT(play(15), 20);
    EXPECT_GT(play(200), away - 2);
}

TEST_F(ScavengerTests, BreaksWhatHeNeedsAndCraftsOfIt) {
    mind->temper.curiosity = 1;
    AddToPlayer::GiveGunInBattle("BR_Weapon_33", 0);
    std::vector<std::string> crafted;
    Scavenger::onCrafted.Add({me.Get(), [&](const std::string& item) { crafted.push_back(item); }});
    Lay("Barrel_1", TYPEOBJECT::RESOURCE_CONTAINER, {8, 0, 4});
    Run(15);
    EXPECT_TRUE(battle->Things().empty());
    EXPECT_FALSE(crafted.empty());
}

// It fills the only doorway, which is too low to climb over it.
TEST_F(ScavengerTests, BreaksWhatStandsInHisWay) {
    mind->temper.curiosity = 0;
    // Each half reaches from 0.6 to 40.6 meters sideways, which leaves a gap 1.2 wide. The block
    // below hangs in it from 2.1 to 4.1 meters, so what is left open is a low doorway.
    for (const float side : {-1.f, 1.f}) Wall({side * 20.6f, 2, 4}, {40, 4, 0.5f});
    Wall({0, 3.1f, 4}, {1.2f, 2, 0.5f});
    Lay("Crate_1", TYPEOBJECT::RESOURCE_CONTAINER, {0, 0, 4});
    Lay("BR_Weapon_33", TYPEOBJECT::GUNS, {0, 0.5f, 9});
    Run(25);
    EXPECT_EQ(WeaponData::Instance().currentWeapons[2], "BR_Weapon_33") << PrintText(me->Object()->Position());
}

// What kept him before the carrier took him along is none there.
TEST_F(ScavengerTests, FetchesAGunBeforeTheCrateBesideWhichHeLands) {
    mind->temper.curiosity = 0;
    // Something far off to set out for, so that his mind is in the middle of a way when it is
    // switched off.
    Lay("BR_Weapon_32", TYPEOBJECT::GUNS, {0, 0.5f, 30});
    Run(2);
    mind->SetEnabled(false);
    // With the mind off, nobody changes his direction any more, so it is cleared by hand lest he
    // run on.
    me->SetMoveDirection({});
    Run(20);
    // Walks over a copy, because DestroyInScene changes the collection itself.
    for (const auto things = battle->Things(); const auto& [id, thing] : things) battle->DestroyInScene(id);
    me->Object()->SetPosition({});
    Lay("Crate_1", TYPEOBJECT::RESOURCE_CONTAINER, {1.4f, 0, 0});
    Lay("BR_Weapon_33", TYPEOBJECT::GUNS, {0, 0.5f, -5});
    // The landing is told before the mind wakes. Then 3 seconds have to do for the gun 5 meters
    // away, though the crate is much nearer.
    PlayerFlightController::onLanding();
    mind->SetEnabled(true);
    Run(3);
    EXPECT_EQ(WeaponData::Instance().currentWeapons[2], "BR_Weapon_33") << PrintText(me->Object()->Position());
    EXPECT_EQ(battle->Things().size(), 1u) << "the crate still stands";
}

// Behind a wall it is no hurdle, however near it stands. He wants what lies there, too, and then what lies elsewhere.
TEST_F(ScavengerTests, DoesntStayBeforeACrateThatHeCantReach) {
    mind->temper.curiosity = 0;
    Wall({0, 2, 4}, {60, 4, 0.3f});
    for (const float side : {-1.f, -0.5f, 0.f, 0.5f, 1.f}) {
        // Things, weapons and his place are set back for each of the five rounds, but the mind
        // lives on through all of them.
        for (const auto things = battle->Things(); const auto& [id, thing] : things) battle->DestroyInScene(id);
        WeaponData::Instance().SetEmptyInventory();
        WeaponData::Equip("BR_Weapon_82");
        me->Object()->SetPosition({});
        Lay("Crate_1", TYPEOBJECT::RESOURCE_CONTAINER, {side, 0, 4.9f});
        Lay("BR_Weapon_33", TYPEOBJECT::GUNS, {0, 0.5f, 9});
        Lay("BR_Weapon_32", TYPEOBJECT::GUNS, {0, 0.5f, -20});
        // Ends as soon as one of the three things is gone. Whoever stays before the crate uses up
        // the 50 seconds with all three left.
        for (int seconds = 0; seconds < 50 && battle->Things().size() == 3; seconds++) Run(1);
        EXPECT_EQ(battle->Things().size(), 2) << side << ": " << PrintText(me->Object()->Position());
    }
}

// Whoever waits behind a wall until the others have killed each other.
TEST_F(ScavengerTests, LooksForWhoeverNeverMoves) {
    constexpr float away = 45;
    AddToPlayer::GiveGunInBattle("BR_Weapon_33", 0);
    const Ref<Target> foe = PlaceAt<Target>(away);
    foe->Object()->SetLayer(Layers::Find("Bot"));
    foe->Object()->Add<TargetableObject>()->center = {};
    // There are no ways round it here, as maps have them: he has to come past its ends
    Wall({0, 2, away - 2}, {4, 4, 0.3f});
    for (int seconds = 0; seconds < 300 && !foe->hits; seconds++) Run(1);
    EXPECT_GT(foe->hits, 0);
}

// Who is out there, where the storm comes next, must come in before it does.
TEST_F(ScavengerTests, WaitsForTheLastOneWhereHeHasToComeIn) {
    constexpr float away = 45, radius = 20;
    Make()->Add<StormController>();
    AddToPlayer::GiveGunInBattle("BR_Weapon_33", 0);
    const Ref<Target> foe = PlaceAt<Target>(away);
    foe->Object()->SetLayer(Layers::Find("Bot"));
    foe->Object()->Add<TargetableObject>()->center = {};
    Wall({0, 2, away - 2}, {12, 6, 0.3f});
    float nearest = radius;
    for (int i = 0; i < 600; i++) {
        // The shrinking is put off to 25 seconds from now in each round, so it stays close at hand
        // for the whole minute and doesn't begin.
        BattleRoyaleTimer::onStorm(
            {.radius = 80}, {.timeToStartReduce = RoomClock::GetServerTime() + 25, .radius = radius}, 0);
        Run(0.1);
        // The first 45 seconds are for finding his place. After them he has to stay more than 10
        // meters out on the foe's side, and at the end still be inside the circle of 20.
        if (i > 450) nearest = std::min(nearest, me->Object()->Position().z);
    }
    EXPECT_GT(nearest, radius / 2);
    EXPECT_LT(me->Object()->Position().z, radius);
}

TEST_F(ScavengerTests, HidesBehindAWallThatHeBuilds) {
    mind->temper.building = 1;
    BattleRoyaleResources::Instance().AddResPickup({0, 0, 0, 0, 0, 10});
    const Ref<Target> foe = PlaceAt<Target>(25);
    foe->Object()->SetLayer(Layers::Find("Bot"));
    foe->Object()->Add<TargetableObject>()->center = {};
    Run(0.5);
    Events::onMyPlayerDamaged(10);
    Run(2);
    // The ray goes from the foe just as far as his eyes, so a hit means that something stands
    // between them. The foe is on layer Bot and can't be what it hits.
    const Vector3 eyes = foe->Object()->Position(), way = me->EyePosition() - eyes;
    EXPECT_TRUE(Physics::Ray(eyes, way.Normalized(), way.Length(), LayerMask::None().With(Layers::Find("Default"))));
    EXPECT_FALSE(BuildInGameController::instance->IsBuilding()) << "he has his weapon again";
}

TEST_F(ScavengerTests, SomebodyOfALevelHasWhatBelongsToIt) {
    Random::Seed(1);
    UserData::Level = 1;
    Career::Reach(12);
    EXPECT_EQ(UserData::Level, 12);
    EXPECT_GE(UserData::Score, LevelController::GetExpByLevel(12));
    EXPECT_NE(BattleRoyaleEquipData::CurFlierID(), BattleRoyaleEquipData::DEFAULT_FLIER);
    const auto isOpened = [](const BattleRoyale::Item& item) { return item.rank > 0 && item.isUnlocked(); };
    EXPECT_GT(std::ranges::count_if(BlueprintController::Instance().MyItemsData(), isOpened), 5);
    Career::Reach(3);
    EXPECT_EQ(UserData::Level, 12) << "nobody loses what he has";
    // Coins are named in the options and must be replaced; Energy isn't and must stay as it was.
    UserData::Coins = 20;
    UserData::Energy = 900;
    Options::Read({"--set", "Coins=2000", "--set", "Gems=300"});
    Career::Begin();
    EXPECT_EQ(UserData::Coins, 2000);
    EXPECT_EQ(UserData::Energy, 900);
}

TEST_F(ScavengerTests, NewcomersMeetNewcomers) {
    const auto highest = [](const char* levelOfWhoBroughtHim) {
        Options::Read({"--set", std::string("PartnerAmong=") + levelOfWhoBroughtHim});
        int most = 0;
        for (int i = 0; i < 30; i++) {
            // Each of the thirty begins at level 1 again. Otherwise a level once reached would
            // stay and count for those after him.
            UserData::Name = "Somebody" + std::to_string(i);
            UserData::Level = 1;
            PartnerLife::Enter();
            most = std::max(most, int(UserData::Level));
        }
        return most;
    };
    EXPECT_LE(highest("1"), 2);
    EXPECT_GT(highest("12"), 12);
}

TEST_F(ScavengerTests, APartnerIsNoBetterForThePhoneOrTheLevelOfWhoBringsHim) {
    UserData::Level = 1;
    // This is the level of the one who brings him. The partner's options are read after it and
    // have to keep it from reaching him in Career::Begin.
    Options::Read({"--set", "Level=12"});
    Options::Read(PartnerGames::OptionsIn("island"));
    // Comes before SetupBasePrefs, so that the preferences are made as on a phone and still have
    // to leave both aids off.
    Input::SetPhoneLike(true);
    PrefsControl::SetupBasePrefs();
    Career::Begin();
    EXPECT_FALSE(PlayerSettings::AutoFire);
    EXPECT_FALSE(PlayerSettings::AutoAim);
    EXPECT_EQ(UserData::Level, 1);
}

TEST(PlayerNameTests, AreTwoWordsAndANumber) {
    // Drawn at random, hence twenty times. Only the first letter may be a capital: Redfox12 fits,
    // RedFox12 doesn't.
    for (int i = 0; i < 20; i++)
        EXPECT_THAT(PlayerNameGenerator::RandomName(), testing::ContainsRegex("^[A-Z][a-z]+[0-9]{1,3}$"));
}
