/*
 * Drives the map editor as a player would: a map is stored, the "Builder" scene is loaded, then
 * controllers are called or keys, mouse and fingers are fed, and frames are run. Results are read
 * back from the map that the builder gives, from the kept draft, or from the objects in the scene.
 * Much of the state is static, such as the owned and used elements and the flag for changes, so
 * its order of use matters within a test. The tests on settling need no scene: they give bounds
 * and two lands to one function and check the lifts it returns.
 */
#include "BuilderController.h"

#include <gmock/gmock.h>

#include <set>

#include "BlocksParamsData.h"
#include "BuildElementsController.h"
#include "BuildPoints.h"
#include "BuilderInterfaceController.h"
#include "BuilderPopups.h"
#include "BuiltMap.h"
#include "DontBuildHere.h"
#include "Engine/Data/Files.h"
#include "Engine/Data/Localization.h"
#include "Engine/Drawing/Surroundings.h"
#include "Engine/Input/Input.h"
#include "Engine/Input/InputFeed.h"
#include "Engine/Interface/Interface.h"
#include "Engine/Interface/Touches.h"
#include "Engine/Physics/CharacterController.h"
#include "Engine/Program/Screen.h"
#include "FinishBuildController.h"
#include "GameWorld.h"
#include "Life.h"
#include "MapSaver.h"
#include "Messages.h"
#include "NameOfMap.h"
#include "ObjectTrees.h"
#include "Pickups.h"
#include "PlayerSettings.h"
#include "QuestionPanel.h"
#include "Settling.h"
#include "SlotBuilder.h"
#include "TerrainController.h"
#include "Tools/Panels/PanelTables.h"
#include "TriggersDoors.h"
#include "UserCraftItems.h"
#include "UserData.h"

// The scene in which maps are built, with all that the tables offer.
struct BuilderTests : LoggedInWorld {
    BuilderTests() { LoadPanelTables(); }

    // Makes the given map the only stored one before the scene loads, since the builder takes its
    // map from there while it starts. Without an argument the builder begins with an empty map.
    static Ref<BuilderController> Open(const UserMaps::Map& map = {}) {
        UserMaps::SetMaps({map});
        Scenes::Load("Builder");
        RunFrames(3);
        return BuilderController::Instance;
    }
    // Three blocks and one point, small enough that the tests can count on 3 products, on the
    // first of them standing unturned at x 1.5, and on sky 3.
    static UserMaps::Map Shed() {
        UserMaps::Map map;
        // Only the first entry names its type and the others are converted to it, so ids stay int
        // and places and turns float.
        for (const auto& [id, x, turn] : {std::tuple{1, 1.5f, 0.f}, {1, 4.5f, 90.f}, {4, 1.5f, 0.f}}) {
            auto& block = map.products.emplace_back();
            block.id = id;
            block.pX = x;
            block.rY = turn;
        }
        map.spec.emplace_back().SetName("CapturePoint");
        // Four different numbers, so that two fields mixed up on the way cannot pass for each
        // other.
        map.terrain = 1;
        map.material = 2;
        map.sky = 3;
        map.envir = 4;
        map.mapName = "Harbor shed";
        return map;
    }
};

TEST_F(BuilderTests, WhatIsSavedComesBackAsItWas) {
    const UserMaps::Map shed = Shed();
    const UserMaps::Map map = Open(shed)->Map();
    ASSERT_EQ(map.products.size(), 3u);
    // Ids have to match exactly, places and turns only within a small tolerance, as these are
    // floats that come back from the builder.
    for (size_t i = 0; i < 3; i++) {
        EXPECT_EQ(map.products[i].id, shed.products[i].id);
        EXPECT_NEAR(map.products[i].pX, shed.products[i].pX, 1e-4);
        EXPECT_NEAR(map.products[i].rY, shed.products[i].rY, 1e-3);
    }
    ASSERT_EQ(map.spec.size(), 1u);
    EXPECT_EQ(map.spec[0].Name(), "CapturePoint");
    EXPECT_EQ(std::tuple(map.terrain, map.material, map.sky, map.envir), std::tuple(1, 2, 3, 4));
    EXPECT_EQ(map.mapName, "Harbor shed");
    // Loading puts blocks into the scene, too, but must not count as a change, or merely opening a
    // map would lead to a draft.
    EXPECT_FALSE(BuildElementsController::changed);
}

TEST_F(BuilderTests, WhatIsBuiltIsKeptWithoutBeingSaved) {
    Open(Shed());
    // Other tests find a draft four seconds after a change, so the same span without one shows
    // that an untouched map gets none.
    Run(4);
    EXPECT_FALSE(UserMaps::HasDraft());
    TerrainController::instance->ChangeSky("Sky_2");
    RunUntil(&UserMaps::HasDraft);
    EXPECT_EQ(UserMaps::BeginToBuild()->sky, 2);
    EXPECT_EQ(UserMaps::BeginToBuild()->products.size(), 3u);
    // Leaving drops the draft, so the next start of building gets sky 3 of the stored map again
    // and not the 2 chosen here.
    MapSaver::instance->Leave();
    EXPECT_EQ(UserMaps::BeginToBuild()->sky, 3);
}

TEST_F(BuilderTests, ADraftThatHadNoRoomOnTheDiskIsKeptOnceThereIsSome) {
    Open(Shed());
    const std::filesystem::path folder = Files::Folder();
    // On Unix this is a device and no folder, so no file can be created below it and each attempt
    // to write fails.
    Files::SetFolder("/dev/null");  // takes nothing
    std::vector<std::string> told;
    Messages::onShow.Add([&](const std::string& text, float) { told.push_back(text); });
    TerrainController::instance->ChangeSky("Sky_2");
    Run(8);
    // The whole list is compared: within eight seconds the player is told exactly once, not again
    // with each further attempt.
    EXPECT_EQ(told, std::vector{Localization::Text("notice.disk.unsaved")});
    Files::SetFolder(folder);
    // Nothing is changed after the folder is back, so the draft has to be written by an attempt
    // that the builder makes on its own.
    Run(4);
    // Drops what is held in memory. Without it the next check could pass although nothing had
    // reached the disk.
    StoredSettings::Reload();  // as the next start
    EXPECT_TRUE(UserMaps::HasDraft());
}

TEST_F(BuilderTests, WhatANewerGameHasSetStaysOnTheMap) {
    UserMaps::Map map = Shed();
    // Neither this id nor the 99 below belongs to anything that this game can show.
    map.products[1].id = 98765;
    map.spec.emplace_back().id = 99;
    const Ref<BuilderController> builder = Open(map);
    // Two of the three products get an object. The third has none, and yet the map handed out
    // afterwards must contain it, or saving would lose it.
    EXPECT_EQ(BuildElementsController::instance->parentElements->ChildCount(), 2);
    EXPECT_TRUE(std::ranges::any_of(builder->Map().products, [](const auto& block) { return block.id == 98765; }));
    ASSERT_EQ(builder->Map().spec.size(), 2u);
    EXPECT_EQ(builder->Map().spec[1].id, 99);
    // Clearing must also drop the entries that have no object in the scene, or they would stay on
    // the map with no way to remove them.
    builder->Clear();
    RunFrames(1);
    EXPECT_TRUE(builder->Map().products.empty());
    EXPECT_TRUE(builder->Map().spec.empty());
    EXPECT_TRUE(BuildElementsController::changed);
}

TEST_F(BuilderTests, AMapIsFinishedWhenAllItsPointsStand) {
    Open();
    EXPECT_FALSE(FinishBuildController::mapFinished());
    // Makes the number used equal to the number owned for each of the four kinds, which stands for
    // setting all of them down.
    for (const char* const point : {"Respawn_Red", "Respawn_Blue", "BonusPoint", "CapturePoint"})
        BuilderController::UsedElements[point] = BuilderController::MyElements[point];
    EXPECT_TRUE(FinishBuildController::mapFinished());
    // The panel is copied anew for each level, after the level is set: at 1 its "finished" object
    // is off, at 4 it is on.
    for (const int level : {1, 4}) {
        UserData::Level = level;
        const Ref<SceneObject> panel = Copy("Interface/builder");
        EXPECT_EQ(ObjectTrees::FindTransform(panel, "finished")->OwnActive(), level == 4)
            << "before that nobody may come";
        panel->DestroyNow();
    }
    // One point less than he owns is enough to make the map unfinished again, even though the
    // other three kinds are complete.
    BuilderController::UsedElements["CapturePoint"]--;
    EXPECT_FALSE(FinishBuildController::mapFinished());
}

// A door, a lift and a bell, far from each other.
TEST_F(BuilderTests, WhatMovesOnAMapMovesForWhoeverWalksThere) {
    UserMaps::Map map;
    // All three stand at z 10.5 and differ in x: the door at -10.5, the lift at 10.5 and the bell
    // at 0, so that walking to one does not set off another.
    for (const auto& [id, x] : {std::pair{60, -10.5f}, {63, 10.5f}, {65, 0.f}}) {
        auto& block = map.products.emplace_back();
        block.id = id;
        block.pX = x;
        block.pZ = 10.5f;
    }
    const Ref<BuilderController> builder = Open(map);
    builder->StartTest();
    Run(0.5);
    const auto put = [](const Vector3& place) { Life::Mine().body->SetPosition(place); };
    // Moves him through his character controller, so whatever is solid stops him. After 120 frames
    // it gives up, so a door that stays shut makes it return false instead of looping forever.
    const auto walksTo = [](float z) {
        for (int i = 0; i < 120 && Life::Mine().body->Position().z < z; i++) {
            Life::Mine().body->Get<CharacterController>()->Move({0, 0, 0.05f});
            RunFrames(1);
        }
        return Life::Mine().body->Position().z >= z;
    };
    put({-10.5f, 0.1f, 7});
    EXPECT_TRUE(walksTo(13)) << "through the door";
    EXPECT_FALSE(Scenes::FindFirst<TriggersDoors>()->IsClosed());

    // Puts him onto the lift. The three seconds serve two checks: the door has time to close
    // behind him, and the lift has time to rise by a storey.
    put({10.5f, 0.3f, 10.5f});
    Run(3);
    EXPECT_TRUE(Scenes::FindFirst<TriggersDoors>()->IsClosed());
    EXPECT_NEAR(Life::Mine().body->Position().y, 3.05f, 0.1f) << "the floor of the next storey";

    const Ref<SceneObject> bell = BuildElementsController::instance->parentElements->Child("BuildElement_65");
    EXPECT_FALSE(bell->GetBelow<AudioSource>()->IsPlaying());
    // This is 1.5 m before the middle of the bell, near enough to ring it, whereas he was 10.5 m
    // to its side before.
    put({0, 0.1f, 9});
    Run(0.2);
    EXPECT_TRUE(bell->GetBelow<AudioSource>()->IsPlaying());
}

TEST_F(BuilderTests, OneWalksThroughItAndGoesOnAsBefore) {
    UserMaps::Map shed = Shed();
    shed.spec.emplace_back().SetName("BonusPoint");
    const Ref<BuilderController> builder = Open(shed);
    Run(3);  // the eye flies in
    const Ref<Camera> eye = Camera::Main();
    const Pose before = eye->Object()->WorldPose();
    // The second walk finds what the first one left behind: a second pickup, another root object
    // or a moved eye would fail the same checks.
    for (int walk = 0; walk < 2; walk++) {
        const size_t objects = Scenes::Active().Roots().size();
        builder->StartTest();
        Run(1);
        ASSERT_TRUE(Life::Mine().body);
        EXPECT_NE(Camera::Main(), eye);
        EXPECT_EQ(Scenes::FindAll<Pickups>().size(), 1u);
        // Half a second later he must be back above -1 instead of falling on from -50.
        Life::Mine().body->SetPosition({0, -50, 0});  // into the sea
        Run(0.5);
        EXPECT_GT(Life::Mine().body->Position().y, -1);
        Effects::Play("impact-wood", {{0, 1, 0}, {}});
        Run(1);
        EXPECT_GT(Effects::Count(), 0) << "a bullet has left a hole";
        builder->StopTest();
        RunFrames(2);
        EXPECT_EQ(Effects::Count(), 0) << "he may move the wall now";
        EXPECT_FALSE(Life::Mine().body);
        EXPECT_EQ(Camera::Main(), eye);
        // Messages must still appear once the walk has ended and its own camera and player are
        // gone.
        Messages::Show("Saved", 1);
        EXPECT_TRUE(Scenes::Find("toast"));
        EXPECT_EQ(eye->Object()->Position(), before.position);
        // The roots are counted with the message still shown, and must be as many as before the
        // walk.
        EXPECT_EQ(Scenes::Active().Roots().size(), objects);
        EXPECT_EQ(builder->Map().products.size(), 3u);
    }
}

// Whoever adds one reads here what is still missing.
TEST_F(BuilderTests, EveryKindOfPointHasAllThatItTakes) {
    using namespace Marrow::Legacy::MapCraft;
    // This loop goes from the members of the type to the table and the next one from the table
    // back to the type, so a kind that was added on one side only fails in either case.
    for (const auto& [kind, number] : MembersOf(SpecialPoint()))
        EXPECT_TRUE(BuildPoints::Has(std::string(kind))) << kind << " has no row in BuildPoints.csv";
    for (const std::string& kind : BuildPoints::All()) {
        // Setting a name throws when the type has no member of that name, which is how a surplus
        // row of the table is found.
        EXPECT_NO_THROW(SpecialPosition().SetName(kind)) << "it is no member of SpecialPoint";
        EXPECT_FALSE(BuildPoints::InMatch(kind).empty()) << kind << " is nothing in a match";
        EXPECT_TRUE(Localization::Has(kind)) << kind << " has no name";
        // Only a needed kind must have a text for being missing. For the others the first half is
        // already true.
        EXPECT_TRUE(!BuildPoints::AreNeeded(kind) || Localization::Has("builder.missing." + kind))
            << kind << " is needed, and nobody says so";
    }
}

TEST_F(BuilderTests, AllThatOneBuildsWithLiesInThePalette) {
    Open();
    // With nothing owned the page of blocks has nothing to offer, so the hint about dragging must
    // not show. It comes at the end, when there is one of each block.
    BuilderController::MyElements.clear();
    const std::vector<Ref<SceneObject>> tabs = Scenes::Find("land")->Parent()->Children();
    const auto press = [](const Ref<SceneObject>& tab) {
        tab->Get<Button>()->Click();
        RunFrames(2);
    };
    press(tabs[1]);
    EXPECT_FALSE(Scenes::Find("hint")) << "there is nothing to drag";
    std::set<std::string> missing;
    for (const BlocksParamsItem& block : BlocksParamsData::Items()) {
        BuilderController::MyElements[block.key] = 1;
        missing.insert(block.key);
    }
    // A kind of which a map may have none is not expected in the palette.
    for (const std::string& kind : BuildPoints::All())
        if (BuildPoints::Most(kind)) missing.insert(kind);
    // Each slot seen on a page strikes its name off the set. It doesn't matter on which page a
    // thing lies, and whatever remains at the end lies on none.
    for (const Ref<SceneObject>& tab : tabs) {
        press(tab);
        for (const Ref<SlotBuilder>& slot : Scenes::FindAll<SlotBuilder>()) missing.erase(slot->NameElement());
    }
    EXPECT_THAT(missing, testing::IsEmpty());
    press(tabs[1]);
    EXPECT_TRUE(Scenes::Find("hint"));
}

TEST_F(BuilderTests, WhoeverBuysBlocksGoesOnWhereHeWasInThePalette) {
    Open();
    for (const BlocksParamsItem& block : BlocksParamsData::Items()) BuilderController::MyElements[block.key] = 1;
    BuilderInterfaceController::instance->CreateSlots(BuilderInterfaceController::BuilderMenu::Elements, 1);
    RunFrames(2);
    const Ref<ScrollView> list = Scenes::FindFirst<SlotBuilder>()->Object()->GetAbove<ScrollView>();
    list->SetPosition({0, 200});
    // Buying fills the palette anew. The place in the list is checked at once and again two frames
    // later, since a later layout could still move it.
    UserCraftItems::ChangeAmount("BuildElement_1", 1);
    EXPECT_EQ(list->Position(), Vector2(0, 200));
    RunFrames(2);
    EXPECT_EQ(list->Position(), Vector2(0, 200));
    Scenes::Find("outdoors")->Get<Button>()->Click();
    EXPECT_EQ(list->Position(), Vector2()) << "another page opens at its top";
}

// The left thumb moves the map, or only rests there.
TEST_F(BuilderTests, ElementsComeOutOfThePaletteWithTheFingerThatPullsThem) {
    // The size is fixed because the fingers below are placed in pixels.
    Screen::SetSize(1600, 720);
    Input::SetPhoneLike(true);
    Open();
    BuilderController::MyElements["BuildElement_1"] = 1;
    // The amount was written straight into the table of owned elements, so the palette has to be
    // told to show it.
    BuilderInterfaceController::instance->RecreateSlots();
    RunFrames(2);
    const auto move = [](int finger, TouchPhase phase, Vector2 place) {
        InputFeed::MoveFinger(finger, phase, place);
        RunFrames(3);
    };
    const auto held = [] { return BuildElementsController::instance->Current(); };
    const Ref<Widget> shown = Scenes::FindFirst<SlotBuilder>()->Object()->Get<Widget>();
    // The middle of the slot is the mean of two opposite corners, turned into the pixels that
    // fingers are given in.
    const Vector2 slot = shown->ItsRoot().ToPixels((shown->WorldCorners()[0] + shown->WorldCorners()[2]) / 2);
    constexpr int left = 1, right = 2;
    // The left finger goes down first and stays, so the builder cannot take just the first finger
    // on the screen for the one that pulls.
    move(left, TouchPhase::Began, {500, 250});
    move(right, TouchPhase::Began, slot);
    EXPECT_FALSE(held()) << "he only presses it";
    move(right, TouchPhase::Moved, {900, 300});
    ASSERT_TRUE(held());
    // Lifting the resting finger must not set the block down. Only the end of the finger that
    // pulled it out does so.
    move(left, TouchPhase::Ended, {500, 250});
    EXPECT_TRUE(held()->IsInHand()) << "the other one has it";
    move(right, TouchPhase::Ended, {900, 300});
    EXPECT_FALSE(held()->IsInHand());
}

TEST_F(BuilderTests, NobodyBuildsOrWalksBeyondTheEdgeOfTheLand) {
    Open();
    // Asks with a tiny box whether the forbidden zone is at this z. At 0.2 m before the edge the
    // box still lies wholly on the land.
    const auto isZone = [](float z) {
        return std::ranges::any_of(Physics::OverlapBox({0, 1, z}, Vector3::One * 0.1f, LayerMask::All()),
            [](const Ref<Collider>& one) { return bool(one->Object()->Get<DontBuildHere>()); });
    };
    EXPECT_FALSE(isZone(BuiltMap::Edge - 0.2f));
    EXPECT_TRUE(isZone(BuiltMap::Edge + 0.5f));
    // The land itself must not reach further than the edge, or there would be ground to stand on
    // inside the zone.
    for (const float side : ModelData::Find(BuiltMap::ModelOfTerrain(1, 1))->bounds)
        EXPECT_LE(std::abs(side), BuiltMap::Edge);
    const Ref<BuildElement> wall = BuildElementsController::instance->Create("BuildElement_1", {});
    // The second of the three vectors is the place aimed at. Its z of -51 lies beyond the edge, so
    // setting down must be refused.
    wall->SetPos({{0, 20, -20}, {20, -3, -51}, Vector3::Up});
    EXPECT_FALSE(wall->isCanSetup) << "behind the zone";
}

// On older maps.
TEST_F(BuilderTests, WhatStandsBeyondTheEdgeStaysUntilHeTakesItOff) {
    UserMaps::Map map = Shed();
    // Beyond the edge, where a new block would be refused, but the map already has it there.
    map.products[0].pZ = -51;
    const Ref<BuilderController> builder = Open(map);
    const Ref<BuildElement> wall = BuildElementsController::instance->parentElements->GetBelow<BuildElement>();
    // He turns it and gives up again. Its place is no longer allowed, but that must neither remove
    // the block nor shift it; only taking it off does.
    wall->RotateBlock();
    wall->Turn(1);
    Run(0.3);
    wall->QuitRotateBlock();
    ASSERT_EQ(builder->Map().products.size(), 3u);
    EXPECT_NEAR(builder->Map().products[0].pZ, -51, 1e-3);
    wall->TakeOffBlock();
    EXPECT_EQ(builder->Map().products.size(), 2u);
}

TEST_F(BuilderTests, ThePaletteChangesTheLandWithAPress) {
    Open();
    Scenes::Find("land")->Get<Button>()->Click();
    RunFrames(2);
    const Ref<SceneObject> sky = Scenes::Find("Sky_2");
    // The press takes the way that a touch takes, instead of calling the button itself, and must
    // have its effect before another frame runs.
    Touches::Click(*sky);
    EXPECT_EQ(TerrainController::instance->currentSky, "Sky_2");
    EXPECT_TRUE(sky->Get<Button>()->IsChosen());
    EXPECT_TRUE(BuildElementsController::changed);
}

// Two cells with a wall on each border, and a roof.
TEST_F(BuilderTests, AWalkBeginsBeforeTheHouseAndLooksAtIt) {
    UserMaps::Map house;
    const auto add = [&](int id, float x, float y, float z, float turn) {
        auto& block = house.products.emplace_back();
        block.id = id;
        block.pX = x;
        block.pY = y;
        block.pZ = z;
        block.rY = turn;
    };
    // Each cell is 3 m wide: its walls stand at z 0 and 3, and its roof lies at height 3 over the
    // middle, z 1.5.
    for (const float x : {-1.5f, 1.5f}) {
        add(1, x, 0, 0, 180);
        add(1, x, 0, 3, 0);
        add(4, x, 3, 1.5f, 0);
    }
    // The walls at both ends close the house, which so reaches from x -3 to 3 and z 0 to 3 and has
    // its middle at {0, 0, 1.5}, the point used below.
    add(1, -3, 0, 1.5f, 270);
    add(1, 3, 0, 1.5f, 90);
    const Ref<BuilderController> builder = Open(house);
    Run(3);  // the eye flies in
    builder->StartTest();
    Run(0.5);
    const Vector3 way = Vector3{0, 0, 1.5f} - Life::Mine().body->Position();
    // He may begin between 7 and 12 m from the middle: outside the house, but near enough to see
    // it.
    EXPECT_NEAR(way.Length(), 9.5f, 2.5f);
    // A product of 0.98 allows about 11 degrees between the way to the middle and the way he
    // looks.
    EXPECT_GT(Vector3::Dot(way.Normalized(), Life::Mine().body->Forward()), 0.98f);
}

TEST_F(BuilderTests, ANewPlaceToBeginLooksAtTheMiddleUntilItIsTurned) {
    UserMaps::Map map = Shed();
    map.spec[0].SetName("Respawn_Red");
    Open(map);
    const Ref<BuildElementsController>& elements = BuildElementsController::instance;
    // Goes through a whole move, from taking in hand to setting down, because the way the sign
    // looks is settled in the course of it.
    const auto moved = [](const Ref<BuildElement>& sign, const Vector3& to) {
        sign->TakeInHand();
        sign->SetPos({{0, 20, -20}, to, Vector3::Up});
        sign->SetupBlock();
        return sign->Object()->Forward();
    };
    const Ref<BuildElement> loaded = elements->parentPoints->GetAllBelow<BuildElement>()[0];
    const Ref<BuildElement> sign = elements->Create("Respawn_Red", {{}, {}});
    // From {20, 0, 0} the middle lies towards -x, and from {0, 0, 20} towards -z.
    EXPECT_NEAR(moved(sign, {20, 0, 0}).x, -1, 0.01f);
    EXPECT_NEAR(moved(sign, {0, 0, 20}).z, -1, 0.01f);
    sign->Turn(1);
    // At two opposite places a sign that still followed the middle would look in opposite ways and
    // give -1. Which of the two moves runs first makes no difference to the product.
    EXPECT_NEAR(Vector3::Dot(moved(sign, {-20, 0, 0}), moved(sign, {20, 0, 0})), 1, 0.01f)
        << "whoever has turned it knows where it shall look";
    // It came with the map, unturned, so it looks along z, and must keep doing so although the
    // middle now lies mostly towards -x.
    EXPECT_NEAR(moved(loaded, {20, 0, 10}).z, 1, 0.01f) << "it has been set long ago";
}

TEST_F(BuilderTests, OnlyWhatStandsElsewhereThanBeforeIsAChange) {
    Open(Shed());
    const Ref<BuildElementsController>& elements = BuildElementsController::instance;
    ASSERT_TRUE(elements->Create("BuildElement_1", {{3, 0, 3}, {}}));
    elements->CancelSelect();  // back into its box
    EXPECT_FALSE(BuildElementsController::changed);
    const Ref<BuildElement> wall = elements->parentElements->GetAllBelow<BuildElement>()[0];
    const ElementPlace::Where other{{20, 20, -20}, {20, 0, 20}, Vector3::Up};
    wall->TakeInHand();
    wall->SetPos(other);
    // Gives the move up, unlike setting down, so the wall returns to its old place.
    wall->QuitRotateBlock();
    EXPECT_FALSE(BuildElementsController::changed) << "it stands where it stood";
    const Ref<BuildElement> further = elements->Create("BuildElement_1", {{3, 0, 3}, {}});
    further->SetPos(other);
    further->SetupBlock();
    // Keeps the draft at once instead of waiting some seconds for the builder to do so.
    MapSaver::instance->KeepDraft();
    EXPECT_TRUE(UserMaps::HasDraft());
    elements->TakeOff();
    // The map is now equal to the stored one again, so this call has to withdraw both the flag and
    // the draft that the call before it made.
    MapSaver::instance->KeepDraft();
    EXPECT_FALSE(BuildElementsController::changed) << "he has taken off again what was new";
    EXPECT_FALSE(UserMaps::HasDraft());
    // The same move as above, but ended by setting down: only this ending makes it a change.
    wall->TakeInHand();
    wall->SetPos(other);
    wall->SetupBlock();
    EXPECT_TRUE(BuildElementsController::changed);
}

// Also when his hand was a little left of the middle: that is rounded to -0.
TEST_F(BuilderTests, ALookAtAnotherLandIsNoChange) {
    Open(Shed());
    BuilderController::MyElements["BuildElement_0"] = 1;
    const Ref<BuildElement> crate = BuildElementsController::instance->Create("BuildElement_0", {});
    // As numbers -0 and 0 are equal, but written as text they differ, so a comparison of texts
    // would see a change where there is none.
    crate->SetPos({{0, 20, -20}, {-0.05f, 0, 12}, Vector3::Up});
    crate->SetupBlock();
    // Saved first, so that the new crate is part of the stored map and only the visit to the other
    // land could count as a change.
    MapSaver::instance->Save();
    // The shed stands on land 1, so the second step brings back the land it began on, and each
    // block must have its old height again.
    for (const char* const land : {"Terrain_2", "Terrain_1"}) TerrainController::instance->ChangeTerrain(land);
    MapSaver::instance->KeepDraft();
    EXPECT_FALSE(BuildElementsController::changed || UserMaps::HasDraft());
}

// Whatever ends the game meanwhile.
TEST_F(BuilderTests, ADraftHasWhatStandsWhileHeHoldsSomethingOrMayNotSetItDown) {
    Open(Shed());
    const Ref<BuildElement> wall = BuildElementsController::instance->Create("BuildElement_1", {});
    // The sky serves as a mark: only a draft that has the new one was kept after this change. No
    // draft, or an older one, gives -1, which no count can be.
    const auto draftOf = [](int sky) {
        TerrainController::instance->ChangeSky("Sky_" + std::to_string(sky));
        Run(4);
        const UserMaps::Map draft = UserMaps::BeginToBuild().value_or(UserMaps::Map());
        return draft.sky == sky ? int(draft.products.size()) : -1;
    };
    ASSERT_TRUE(wall->IsInHand());
    EXPECT_EQ(draftOf(1), 3);
    // At z 42 the wall may not be set down, and turning it there must not bring it into the draft
    // as a fourth block.
    wall->SetPos({{0, 20, -20}, {20, 0, 42}, Vector3::Up});
    ASSERT_FALSE(wall->isCanSetup);
    wall->RotateBlock();
    EXPECT_EQ(draftOf(2), 3);
}

TEST_F(BuilderTests, WhoeverIsTakenAlongByHisLeaderFindsTheLastThingThatHeHasDone) {
    for (const bool isOnPlayersMap : {false, true}) {
        Open(Shed());
        const Ref<BuildElement> wall = BuildElementsController::instance->parentElements->GetBelow<BuildElement>();
        // The turn is neither confirmed nor given up before the scene is loaded again, so the
        // leaving scene itself has to keep it.
        wall->RotateBlock();
        wall->Turn(2);
        if (isOnPlayersMap) BuilderController::OfRoom.emplace();
        Scenes::Load("Builder");
        RunFrames(3);
        // Two steps of 90 degrees make 180, which may come back as -180, hence the absolute value.
        EXPECT_NEAR(std::abs(UserMaps::BeginToBuild()->products[0].rY), 180, 0.1f) << isOnPlayersMap;
        // Otherwise the second round would open with the draft of the first one.
        UserMaps::DropDraft();
    }
}

TEST_F(BuilderTests, WhoeverLeavesWithoutSavingFindsNothingOfWhatHeHeldMeanwhile) {
    // An empty scene is enough as the place to which he leaves.
    Write("Scenes/GaragePlayer.xml", "<scene/>");
    Open(Shed());
    Run(3);  // the eye flies in
    TerrainController::instance->ChangeSky("Sky_2");
    // Points at the land, so that the wall in his hand gets a place where it may stand. The check
    // of this below matters, for otherwise the release could set nothing down anyway.
    InputFeed::MoveMouseTo({float(Screen::Width()) * 0.4f, float(Screen::Height()) * 0.4f});
    InputFeed::Press(Key::Mouse0);
    RunFrames(1);
    const Ref<BuildElement> wall = BuildElementsController::instance->Create("BuildElement_1", {});
    RunFrames(1);
    ASSERT_TRUE(wall->isCanSetup);
    Scenes::FindFirst<BuilderPopups>()->OnQuit();
    Scenes::FindFirst<QuestionPanel>()->OnPressSpecial();
    // The button has been down since before the question and comes up only after his answer. That
    // release must not set the wall down and so bring a draft back.
    InputFeed::Release(Key::Mouse0);
    EXPECT_TRUE(RunUntil([] { return Scenes::Active().Name() == "GaragePlayer"; }));
    EXPECT_FALSE(UserMaps::HasDraft());
}

TEST_F(BuilderTests, AKeyThatHeHasChosenForWalkingTurnsNoBlock) {
    Open(Shed());
    const Ref<BuildElement> wall = BuildElementsController::instance->Create("BuildElement_1", {});
    const auto turnsIt = [&](Key key) {
        InputFeed::Press(key);
        RunFrames(2);
        InputFeed::Release(key);
        return wall->Placed().isTurned;
    };
    PlayerSettings::KeyBindings = "Up E";
    // E must be tried first, for once R has turned the block the flag could not tell whether E had
    // done so.
    EXPECT_FALSE(turnsIt(Key::E));
    EXPECT_TRUE(turnsIt(Key::R));
}

TEST_F(BuilderTests, TheBackKeyLosesNothingUnasked) {
    Write("Scenes/GaragePlayer.xml", "<scene/>");
    Open();
    // Presses and releases with frames after each, so that the next call counts as a new press.
    const auto goBack = [] {
        InputFeed::Press(Key::Escape);
        RunFrames(2);
        InputFeed::Release(Key::Escape);
        RunFrames(2);
    };
    const auto question = [] { return Scenes::FindFirst<QuestionPanel>(); };
    TerrainController::instance->ChangeSky("Sky_2");
    BuilderController::Instance->StartTest();
    RunFrames(3);
    // The first press only ends the walk. It takes a second one, back in the builder, to ask about
    // the unsaved sky.
    goBack();
    EXPECT_FALSE(BuilderController::isWalking);
    EXPECT_FALSE(question()) << "it ends only the walk";
    goBack();
    ASSERT_TRUE(question());
    BuildElementsController& builder = *BuildElementsController::instance;
    builder.Create("BuildElement_1", {});
    InputFeed::Press(Key::Delete);
    RunFrames(2);
    InputFeed::Release(Key::Delete);
    EXPECT_TRUE(builder.Current()) << "the question has his keys";
    goBack();
    EXPECT_FALSE(question());
    // Empties his hand, so that the next press of the key asks the question again.
    builder.TakeOff();
    goBack();
    ASSERT_TRUE(question());
    question()->OnPressYes();
    RunFrames(3);
    const Ref<NameOfMap> name = Scenes::FindFirst<NameOfMap>();
    ASSERT_TRUE(name) << "the map has none yet";
    // The first name is refused and nothing is saved, so the sky is still 0 when the second one is
    // typed. The second is accepted, and its outer spaces are cut off.
    for (const char* const typed : {"Hut", " Shed "}) {
        EXPECT_EQ(UserMaps::GetMapData(1)->sky, 0) << typed;
        name->Object()->GetBelow<TextInput>()->SetValue(typed);
        name->Object()->GetBelow<TextInput>()->SetFocus(false);  // as Return does
        name->NameOfMapEntered();
        EXPECT_EQ(TextInput::IsTyping(), typed == std::string("Hut")) << "a refused name leaves the keys in its field";
    }
    EXPECT_EQ(UserMaps::GetMapData(1)->mapName, "Shed");
    EXPECT_EQ(UserMaps::GetMapData(1)->sky, 2);
    EXPECT_TRUE(RunUntil([] { return Scenes::Active().Name() == "GaragePlayer"; }));
}

// Two square cells of 10 m side by side: from x -10 to 0 the ground has the height left, from 0 to
// 10 the height right, and both reach from z -10 to 0.
static ModelData Land(float left, float right) { return {.lands = {{{-10, 0, -10}, 10, 2, 1, {left, right}}}}; }

// A hut of two walls and a crate beside it, on a flat land and then on one with a step of 3 m below the hut.
TEST(SettlingTests, BuildingsStandOnANewLandAsTheyStoodOnTheOldOne) {
    // The walls meet at x 0, one over each cell, so they form one building and must move together.
    // The crate stands apart, over the left cell.
    const std::vector<Bounds> elements{Bounds::Around({-1.5f, 1.5f, -5}, {3, 3, 0.2f}),
        Bounds::Around({1.5f, 1.5f, -5}, {3, 3, 0.2f}), Bounds::Around({-8, 0.5f, -5}, {1, 1, 1})};
    // The highest ground under the hut goes from 0 to 3, so both walls rise by 3, while the crate
    // stays on 0. In the next line it goes from 3 to 1, which gives -2 for both, and the crate
    // rises from 0 to 1.
    EXPECT_EQ(Settling::Find(elements, Land(0, 0), Land(0, 3)), (std::vector<float>{3, 3, 0}));
    EXPECT_EQ(Settling::Find(elements, Land(0, 3), Land(1, 0)), (std::vector<float>{-2, -2, 1}));
}

// Two floors side by side, on two steps of the land.
TEST(SettlingTests, BackOnTheFirstLandAllStandsInItsPlace) {
    const ModelData steps = Land(0, 0.5f), flat = Land(0, 0);
    const std::vector<Bounds> before{
        Bounds::Around({-1.5f, 0.05f, -5}, {3, 0.1f, 3}), Bounds::Around({1.5f, 0.55f, -5}, {3, 0.1f, 3})};
    // If only the second floor sank by 0.5, both would lie level and touch, and on the way back
    // they would be lifted as one building. The lifts there and back must therefore cancel out
    // exactly, without a tolerance.
    const std::vector<float> there = Settling::Find(before, steps, flat);
    std::vector<Bounds> moved = before;
    for (size_t i = 0; i < moved.size(); i++)
        moved[i] = Bounds::Around(before[i].Middle() + Vector3::Up * there[i], before[i].Size());
    const std::vector<float> back = Settling::Find(moved, flat, steps);
    for (size_t i = 0; i < before.size(); i++) EXPECT_EQ(there[i] + back[i], 0) << i;
}
