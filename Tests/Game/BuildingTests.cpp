/*
 * Checks how a player sets up blocks during a match, on a plain field with a second player, Anna,
 * in the same room. The building controller shows a block in front of him, and fire sets it up if
 * nothing is against it. The instantiater then keeps the block in its list and calls the other
 * games, while the cost is taken from his wood. Anna's side listens to those calls or sends its
 * own, so both directions are covered. The last test stands apart and checks the text in which a
 * map is stored.
 */
#include "AddToPlayer.h"
#include "Battle.h"
#include "BattleRoyaleController.h"
#include "BuildGrid.h"
#include "BuildInGameDamage.h"
#include "BuildInGameElement.h"
#include "CharacterWorld.h"
#include "Dal/Marrow/Legacy/MapCraft.h"
#include "Engine/Data/Localization.h"
#include "Engine/Interface/Interface.h"
#include "Engine/Rooms/Arguments.h"
#include "Events.h"
#include "GameMode.h"
#include "Heard.h"
#include "Messages.h"
#include "PlayerEmotionController.h"
#include "PlayerHealth.h"
#include "SceneObjectInstantiater.h"
#include "Tests/RoomGame.h"
#include "Weapon.h"
#include "WeaponData.h"
#include "WeaponTables.h"

// A player on a plain field, who has wood for three walls. Anna is in the same room.
struct BuildingTests : CharacterWorld {
    // Both numbers repeat what the constructor sets up: the cost of BuildElement_1 in the table
    // and the id of the network view on "Things".
    static constexpr int wallCost = 10, registry = 2;
    // Must stay before the rooms, which take a reference to it while they are made. Its clock runs
    // 100 ahead of the local one.
    Lobby lobby{[] { return 100 + Time::Real(); }};
    RoomGame anna{lobby, "1"}, mine{lobby, "2", RoomGame::OfThisMachine};
    Ref<BuildInGameController> building;

    BuildingTests() {
        // Later tests count on these numbers: a knife blow takes 100, a wall has 240 to lose and
        // costs 10, and a floor costs 8. BuildElement_6 shares slot 0 with the wall but is made of
        // stone.
        LoadWeapons({{"Weapon_0", "knife", "Damage=100 Distance=5 reach=0"}, {"Weapon_23", "rifle"}},
            R"("BuildElements":{
            "BuildElement_1":{"Category":"0","Slot":"0","Set":"WOOD","WOOD":"10","model":"wood-wall"},
            "BuildElement_2":{"Slot":"1","Set":"WOOD","WOOD":"8","model":"wood-floor"},
            "BuildElement_3":{"Slot":"2","Set":"WOOD","WOOD":"10","model":"wood-stairs"},
            "BuildElement_6":{"Slot":"0","Set":"STONE","WOOD":"1","model":"stone-wall"}},
            "BuildInGameElements":{"BuildInGameElement_1":{"HP":"240"}, "BuildInGameElement_2":{"HP":"200"},
            "BuildInGameElement_3":{"HP":"220"}},
            "Things":{"Weapon_100":{"Slot":"2","AmmoMax":"-1","builds":"1","model":"builder"}},
            "Suits":{"Suits0":{"Name":"drifter"}},"Emotions":{"Emotion3":{"clip":"wave"}})");
        Battle::Begin(GameMode::BattleRoyale);
        WeaponData::Instance().currentWeapons[1] = "Weapon_0";
        WeaponData::Instance().LastSlot = 1;
        // The ground is a box 1 m high around y -0.5, so its top lies at 0, the height at which
        // players and blocks stand.
        Write("Scenes/Field.xml", R"(<scene><object position="0 -0.5 0"><BoxCollider _size="100 1 100"/></object>
            <object name="Things"><NetworkView id="2" calls="CreateOnOthers DestroyOnOthers"/><SceneObjectInstantiater _view="."/><BuildInGameController/></object></scene>)");
        // Anna makes the room and this game joins it before the scene loads, so that the views in
        // the scene find themselves in a room.
        anna.client->CreateRoom({.name = "field"});
        Relay::JoinRoom("field");
        Scenes::Load("Field");
        RunFrames(3);
        building = BuildInGameController::instance;
        me = Relay::Create("Player", {{0, 0, 0}, {}, {}})->Get<PlayerManager_2>();
        me->Rebirth(true);
        me->Object()->SetPosition({});
        BattleRoyaleResources::Instance().InitResources();
        // Wood is the sixth number. It is added after the resources are set up, so he begins with
        // exactly 30.
        BattleRoyaleResources::Instance().AddResPickup({0, 0, 0, 0, 0, 3 * wallCost});
        RunFrames(3);
        TakeErrors();  // the small world lacks places to begin at
    }
    // Makes a call come in as if Anna's game had sent it to the view that keeps the blocks.
    void Calls(const std::string& operation, const std::vector<Value>& arguments) {
        anna.Call(registry, operation, arguments);
    }
    static int Wood() {
        return BattleRoyaleResources::Instance().GetResByResType(BattleRoyaleResources::ResType::WOOD);
    }
    static const auto& Blocks() { return SceneObjectInstantiater::Instance->Things(); }
};

TEST_F(BuildingTests, ABlockStandsInTheMiddleOfItsCellOrOnItsBorder) {
    struct Case {
        float value, step, offset, result;
    };
    // A half goes to the even multiple: 45 / 90 is 0.5 and gives 0, 135 / 90 is 1.5 and gives 180.
    // With step 3 and offset 1.5 the results are middles of cells: 0.1 and 2.9 both give 1.5,
    // whereas 3 already belongs to the next cell and gives 4.5, and -0.1 to the one below.
    const Case cases[] = {
        {44, 90, 0, 0},
        {46, 90, 0, 90},
        {45, 90, 0, 0},
        {135, 90, 0, 180},
        {0.1f, 3, 1.5f, 1.5f},
        {2.9f, 3, 1.5f, 1.5f},
        {3, 3, 1.5f, 4.5f},
        {-0.1f, 3, 1.5f, -1.5f},
    };
    for (const Case& one : cases)
        EXPECT_FLOAT_EQ(BuildGrid::roundPrecisionWithOffset(one.value, one.step, one.offset), one.result) << one.value;
}

TEST_F(BuildingTests, TwoPressesMakeAWallThatIsPaidOnce) {
    building->SetBuilding(true);
    ASSERT_TRUE(building->CurrentElement());
    EXPECT_EQ(me->currWeapon->Object()->Name(), BuildInGameController::buildWeapon);
    // The wall snaps to the border of a cell: x 1.5 is the middle of the cell from 0 to 3, and z 3
    // is its far side.
    EXPECT_LT(Vector3::Distance(building->CurrentElement()->Object()->Position(), {1.5f, 0, 3}), 0.01f);
    Run(0.2);
    // Fire is held for half a second, but only one wall may stand and only 10 of the 30 wood may
    // be gone.
    Shoot(0.5);
    EXPECT_EQ(Blocks().size(), 1u);
    EXPECT_EQ(Wood(), 2 * wallCost);
    building->SetBuilding(false);
    EXPECT_EQ(me->currWeapon->Object()->Name(), "Weapon_0");
    EXPECT_FALSE(building->CurrentElement());

    // The trigger is already down when building begins. Such a press must not set up a block,
    // however long it is held; he has to let go first.
    me->trigger.Hold(true);
    building->SetBuilding(true);
    Run(0.5);
    EXPECT_EQ(Blocks().size(), 1u) << "fire was pressed for the knife";
    building->SetBuilding(false);
    me->trigger.Hold(false);
    RunFrames(1);

    building->SetBuilding(true);
    // Being carried ends building by itself, without a call to stop it.
    me->SetFlying(true);
    RunFrames(2);
    EXPECT_FALSE(building->IsBuilding() || building->CurrentElement()) << "the carrier has taken him";
}

TEST_F(BuildingTests, FireThatWasPressedForAWallShootsNothingAfterwards) {
    for (const bool isForWall : {false, true}) {
        // In the first round the press is older than the building, and in the second it begins
        // during it.
        if (!isForWall) me->trigger.Hold(true);
        building->SetBuilding(true);
        me->trigger.Hold(true);
        Run(0.5);
        building->SetBuilding(false);
        // After building, a press that was meant for a wall is used up, while the older one still
        // holds for the weapon.
        EXPECT_EQ(me->trigger.IsPulled(), !isForWall);
        me->trigger.Hold(false);
    }
}

TEST_F(BuildingTests, FireInTheMomentInWhichHeStopsBuildingIsMeantForTheWeapon) {
    building->SetBuilding(true);
    Run(0.5);
    building->SetBuilding(false);
    // Comes in the same frame in which building ends, but after it, so it must neither set up a
    // block nor be swallowed.
    me->trigger.Hold(true);
    RunFrames(1);
    EXPECT_TRUE(Blocks().empty());
    EXPECT_TRUE(me->trigger.IsPulled());
}

TEST_F(BuildingTests, NobodyBuildsBeforeHeHasLanded) {
    const Ref<SceneObject> match = Make("Match");
    match->Add<BattleRoyaleController>();  // it waits for others
    building->SetBuilding(true);
    EXPECT_FALSE(building->IsBuilding());
    // Once no match waits any more, the same call that was refused before succeeds.
    match->DestroyNow();
    building->SetBuilding(true);
    EXPECT_TRUE(building->IsBuilding());
}

TEST_F(BuildingTests, WhoFindsAWeaponBuildsOnAndHasItAfterwards) {
    building->SetBuilding(true);
    // The new gun must not take the builder out of his hand, but it must replace the knife as the
    // weapon to which he returns.
    AddToPlayer::GiveGunInBattle("Weapon_23", 0);
    RunFrames(2);
    EXPECT_TRUE(building->IsBuilding());
    building->SetBuilding(false);
    EXPECT_EQ(me->currWeapon->Object()->Name(), "Weapon_23");
}

TEST_F(BuildingTests, WhoMakesAGestureSeesNoBlockUntilHeGoesOn) {
    building->SetBuilding(true);
    for (const bool waits : {true, false}) {
        me->Object()->Get<PlayerEmotionController>()->StartAnimation("Emotion3");
        Run(0.3);
        Shoot(0.3);
        EXPECT_EQ(building->CurrentElement()->WhyNot(), BuildInGameElement::Obstacle::Gesture);
        EXPECT_EQ(Blocks().size(), 0u);
        // Two ways to go on: he waits until the gesture has run out, or he picks a block, which
        // ends the gesture at once. After both his weapon must be armed and the block allowed
        // again.
        waits ? Run(6) : building->SelectElement(1);
        RunFrames(1);
        EXPECT_FALSE(me->emotionEnabled);
        EXPECT_TRUE(me->currWeapon->IsArmed);
        EXPECT_EQ(building->CurrentElement()->WhyNot(), BuildInGameElement::Obstacle::None);
    }
}

TEST_F(BuildingTests, NobodyBuildsOnWhenHeIsDeadOrTheMatchIsOver) {
    Run(4);  // he is protected at first
    for (const bool isOver : {false, true}) {
        building->SetBuilding(true);
        ASSERT_TRUE(building->CurrentElement());
        // Building has to end within the event or the blow itself, as no frame runs before the
        // checks.
        isOver ? Events::BroadcastString("Finish") : me->GetDamage(1000, 0, "");
        EXPECT_FALSE(building->IsBuilding());
        EXPECT_FALSE(building->CurrentElement());
        // Starts him afresh after either ending, so that the next round can build again.
        Events::BroadcastString("Replay");
    }
}

TEST_F(BuildingTests, TheScreenShowsBlocksWithTheirCostsAndWhyNot) {
    Copy("Interface/battle");
    Copy("UI/Battle/BattleRoyaleUI");
    const auto isThere = [](const char* name) { return bool(Scenes::Find(name)); };
    // The first slot holds the wall. Its label shows the cost, and the colour of the label tells
    // whether he can pay.
    const auto costColor = [] { return Scenes::Find("SlotsBuild")->Child(0)->GetBelow<Label>()->Color(); };
    RunFrames(2);
    EXPECT_TRUE(isThere("SlotsGuns") && !isThere("SlotsBuild"));
    building->SetBuilding(true);
    RunFrames(2);
    EXPECT_TRUE(!isThere("SlotsGuns") && isThere("SlotsBuild") && !isThere("why not"));
    EXPECT_EQ(Scenes::Find("SlotsBuild")->Child(0)->GetBelow<Label>()->Text(), std::to_string(wallCost));
    const Color enough = costColor();
    // Takes 21 of the 30 and leaves 9, one less than a wall costs.
    BattleRoyaleResources::Instance().SpendingRes({0, 0, 0, 0, 0, 2 * wallCost + 1});
    RunFrames(2);
    EXPECT_NE(costColor(), enough);
    EXPECT_EQ(Scenes::Find("why not")->Get<Label>()->Text(), Localization::Text("1052"));
    std::string message;
    Messages::onShow.Add([&](const std::string& text, float) { message = text; });
    // The same text already stands on the screen as the reason, so no listener may get it as a
    // message.
    Messages::Show(Localization::Text("1052"), 3);
    RunFrames(1);
    EXPECT_EQ(message, "") << "he needn't read it twice";
    me->GetDamage(1000, 0, "");
    RunFrames(2);
    EXPECT_FALSE(isThere("SlotsBuild") || isThere("why not"));
}

TEST_F(BuildingTests, ANewcomerIsAdvisedToBuildWhileHeIsUnderFire) {
    const auto match = Make("Match")->Add<BattleRoyaleController>();
    BattleRoyaleController::instance = match;
    match->IsActive = true;
    match->startPlayerState = BattleRoyaleController::StartPlayerState::INBATTLE;
    Copy("Interface/battle");
    Copy("UI/Battle/BattleRoyaleUI");
    const auto isAdvised = [] {
        RunFrames(1);
        return bool(Scenes::Find("build hint"));
    };
    BattleRoyaleResources::Instance().AddResPickup({0, 0, 0, 0, 0, 1});
    EXPECT_FALSE(isAdvised());
    // Hurt without anybody behind it stands for the storm. Only hurt that comes from a player
    // brings the advice.
    PlayerHealth::onHurt({});
    EXPECT_FALSE(isAdvised()) << "no wall keeps the storm out";
    PlayerHealth::onHurt(me->Object());
    EXPECT_TRUE(isAdvised());
    // The advice goes away by itself within seven seconds.
    Run(7);
    EXPECT_FALSE(isAdvised());
    PlayerHealth::onHurt(me->Object());
    // On phones a menu hides it, too
    for (const bool isShown : {false, true}) {
        match->IsActive = isShown;
        RunFrames(2);
    }
    // Having been hidden and shown in between, the advice must still run out and not stay for
    // good.
    Run(7);
    EXPECT_FALSE(isAdvised());
}

TEST_F(BuildingTests, NothingIsBuiltWhereItMayNot) {
    using enum BuildInGameElement::Obstacle;
    building->SetBuilding(true);
    const auto whyNot = [&] {
        RunFrames(2);
        return building->CurrentElement()->WhyNot();
    };
    EXPECT_EQ(whyNot(), None);
    // Stands in the place where the wall would go, so the reason changes without his moving.
    const Ref<BoxCollider> house = MakeSolid("House", {1, 2, 3}, {1, 4, 1});
    EXPECT_EQ(whyNot(), InTheWay);
    house->Object()->DestroyNow();
    // Leaves 9 wood: too little for the wall at 10, but enough for the floor at 8.
    BattleRoyaleResources::Instance().SpendingRes({0, 0, 0, 0, 0, 2 * wallCost + 1});
    EXPECT_EQ(whyNot(), TooDear);
    EXPECT_TRUE(BuildInGameController::WeCanBuildSomething()) << "a floor is cheaper";
    BattleRoyaleResources::Instance().AddResPickup({0, 0, 0, 0, 0, wallCost});
    EXPECT_EQ(whyNot(), None);
    me->Object()->SetPosition({0, 190, 0});
    EXPECT_EQ(whyNot(), TooHigh);
    Shoot(0.3);
    EXPECT_TRUE(Blocks().empty());

    Battle::Begin(GameMode::DeathMatch);
    me->Object()->SetPosition({});
    building->SelectElement(0);  // it costs nothing here
    // The blocks stand in a column far from him, so that only their number is against building and
    // not their place. With 480 no further one is allowed, and removing a single one makes room
    // again.
    for (int i = 0; i < 480; i++)
        SceneObjectInstantiater::Instance->Create({50, float(i), 50}, {}, 1, 5000 + i, int(TYPEOBJECT::BUILD), {});
    EXPECT_EQ(whyNot(), TooMany);
    SceneObjectInstantiater::Instance->DestroyOnOthers(5000);
    EXPECT_EQ(whyNot(), None);
}

TEST_F(BuildingTests, StairsBetweenFourWallsLiftHimOntoThem) {
    // Together with the 30 he begins with this makes 120, more than enough for the stairs. The
    // walls are put up directly and not by him.
    BattleRoyaleResources::Instance().AddResPickup({0, 0, 0, 0, 0, 9 * wallCost});
    me->Object()->SetPosition({1.5f, 0, 1.5f});
    // One wall on each side of the cell from 0 to 3, in whose middle he stands, so he cannot step
    // out.
    for (const auto& [x, z, yaw] :
        {std::tuple{1.5f, 3.f, 0.f}, {3.f, 1.5f, 90.f}, {1.5f, 0.f, 180.f}, {0.f, 1.5f, 270.f}})
        SceneObjectInstantiater::Instance->AddInSceneObjList(
            1, {x, 0, z}, Quaternion::Euler(0, yaw, 0), TYPEOBJECT::BUILD);
    Run(0.3);
    building->SelectElement(2);
    Run(0.2);
    EXPECT_EQ(building->CurrentElement()->WhyNot(), BuildInGameElement::Obstacle::None);
    Shoot(0.1);
    Run(0.5);
    EXPECT_EQ(Blocks().size(), 5u);
    // The stairs come up where he stands, so he must be lifted onto them instead of being caught
    // inside. Halfway up is about half the height of a wall.
    EXPECT_NEAR(me->Object()->Position().y, 1.7f, 0.3f);
}

TEST_F(BuildingTests, ABlockStandsAndFallsInAllGames) {
    std::vector<std::string> heard;
    anna.HearCalls(heard);
    building->SetBuilding(true);
    Run(0.2);
    const Heard<Deeds::Built> built;
    // Sets up directly, without fire. The second try fails because the place is taken, and so only
    // one deed may be told.
    EXPECT_TRUE(building->CurrentElement()->SetupElement());
    EXPECT_FALSE(building->CurrentElement()->SetupElement()) << "there is one already";
    ASSERT_EQ(built.all.size(), 1u);
    EXPECT_EQ(built.all[0].block, "BuildElement_1");
    building->SetBuilding(false);
    Run(0.5);
    EXPECT_TRUE(std::ranges::count(heard, "CreateOnOthers"));
    Run(1);
    Shoot(1);
    // Two blows of 100 have left 40 of the 240, and nobody may be told yet that the wall is gone.
    EXPECT_EQ(Scenes::FindFirst<BuildInGameDamage>()->Life(), 40);
    EXPECT_FALSE(std::ranges::count(heard, "DestroyOnOthers"));
    // The third blow takes more than is left. The wall must fall once, with a single call to the
    // others.
    Shoot(0.4);
    EXPECT_EQ(std::ranges::count(heard, "DestroyOnOthers"), 1);
    EXPECT_TRUE(Blocks().empty());

    constexpr int annas = 1 << 16;
    // The same number serves for her player and for the block that she builds below, and it is
    // also the one by which the block is taken away.
    anna.Create(annas, "Player", {0, 0, 8});
    // Anna builds a floor through him: it holds whoever comes later, and lets him out.
    Calls("CreateOnOthers", {Vector3(0, 1, 0), Quaternion(), 2, annas, int(TYPEOBJECT::BUILD), std::vector<int>()});
    Run(0.5);
    ASSERT_EQ(Blocks().size(), 1u);
    const Ref<Collider> floor = Scenes::FindFirst<BuildInGameDamage>()->Object()->Get<Collider>();
    EXPECT_LT(me->Object()->Position().Length(), 0.05f);
    // While he is inside the floor, it is only a trigger, so it does not push him. It becomes
    // solid once he has left it, and then holds him at height 1.
    EXPECT_TRUE(floor->IsTrigger());
    me->Object()->SetPosition({0, 2, 0});
    Run(1);
    EXPECT_FALSE(floor->IsTrigger());
    EXPECT_NEAR(me->Object()->Position().y, 1, 0.05f);
    Calls("DestroyOnOthers", {annas});
    Run(1);
    EXPECT_NEAR(me->Object()->Position().y, 0, 0.05f) << "he falls";
}

// Games and the backend exchange it, and it stays stored.
TEST(BuiltMap, IsReadAndWrittenAsItsTextSays) {
    using namespace Marrow::Legacy::MapCraft;
    // The text is compared as a whole, so the order of the fields counts, and so does the way
    // numbers are written, such as 2.0 and not 2.
    const std::string text =
        R"({"products":[{"id":17,"pX":2.0,"pY":0.5,"pZ":-0.1,"rX":0.0,"rY":90.0,"rZ":0.0}],"spec":[{"id":4,"pX":0.0,"pY":0.0,"pZ":0.0,"rX":0.0,"rY":0.0,"rZ":0.0}],)"
        R"("idMap":0,"terrain":1,"envir":1,"sky":1,"material":1,"finish":1,"mapName":null})";
    BuildedMapData map;
    ASSERT_TRUE(Json::Read(text, map));
    EXPECT_EQ(Json::Write(map), text);
    EXPECT_TRUE(map.IsFinished());
    EXPECT_EQ(map.products[0].Name(), "BuildElement_17");
    EXPECT_EQ(map.spec[0].Name(), "Respawn_Deathmatch");
    EXPECT_TRUE(map.spec[0].IsRespawn());

    // An id without a name is read as its bare number, but that does not work the other way round:
    // a number is refused as a name, even the 3 that is a known id.
    map.spec[0].id = 9;
    EXPECT_EQ(map.spec[0].Name(), "9");
    map.spec[0].SetName("Respawn_Red");
    EXPECT_EQ(map.spec[0].id, 3);
    EXPECT_THROW(map.spec[0].SetName("3"), BadValue);
    map.products[0].SetName("BuildElement_8");
    EXPECT_EQ(map.products[0].id, 8);
    EXPECT_THROW(map.products[0].SetName("BuildElement_wall"), BadValue);
    // A field of the wrong kind makes reading return false, while a wrong name above throws.
    EXPECT_FALSE(Json::Read("{\"products\":7}", map));
    // An empty map still writes out all its fields, with null for the name that it does not have.
    EXPECT_EQ(Json::Write(BuildedMapData()),
        R"({"products":[],"spec":[],"idMap":0,"terrain":0,"envir":0,"sky":0,"material":0,"finish":0,"mapName":null})");
}
