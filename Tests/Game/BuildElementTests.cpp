/*
 * Builds on a small field with a simulated mouse and checks where elements come to stand, whether
 * they may stand there, how they turn and how many can be used. Stand puts down what is there
 * already, the way a saved map is loaded, while Drag, PointAt and Drop carry an element as a
 * player does. A carried element tells through Placed and isCanSetup where it would go, before the
 * button is let go. The loading flag, the owned and used counts and the magnet switch are static,
 * so what one step sets holds for the next.
 */
#include "BuildElementsController.h"
#include "BuilderController.h"
#include "Engine/Data/GameData.h"
#include "Engine/Input/Input.h"
#include "Engine/Input/InputFeed.h"
#include "Engine/Program/Screen.h"
#include "MagneteButton.h"
#include "Tests/World.h"

// Somebody builds on a plain field, with the mouse. He looks at it from the south, from above.
struct BuildElementTests : World {
    Ref<BuildElementsController> builder;

    BuildElementTests() {
        Screen::SetSize(1280, 720);
        // The "stands" entries decide what an element snaps to: 1, the wall, to a border, 2 and 3,
        // floor and stairs, to a cell, and 4, the roof, to the top. The crate, 0, has an empty
        // one.
        GameData::Load(
            R"({"BuildElements":{"BuildElement_1":{"Set":"WOOD","stands":"border"}, "BuildElement_2":{"Set":"WOOD","stands":"cell"},
            "BuildElement_3":{"Set":"WOOD","stands":"cell"}, "BuildElement_4":{"Set":"WOOD","stands":"top"},
            "BuildElement_0":{"Set":"WOOD","Category":"2","stands":""}}})");
        Write("Scenes/Field.xml", R"(<scene>
            <object position="0 -0.5 0"><BoxCollider size="80 1 80"/></object>
            <object name="Elements"/><object name="Points"/>
            <object><Camera main="true"/><TouchCamera/></object>
            <object><BuildElementsController parentElements="/Elements" parentPoints="/Points"/></object>
            <object position="30 0 0" layer="NoBuilding"><BoxCollider _trigger="true" size="4 9 4"/><DontBuildHere/></object></scene>)");
        Scenes::Load("Field");
        RunFrames(2);
        builder = BuildElementsController::instance;
        // Three crates are owned, which is the limit that NobodyHasMoreThanHeOwns runs into.
        BuilderController::MyElements["BuildElement_0"] = 3;
    }
    static std::string NameOf(int id) { return "BuildElement_" + std::to_string(id); }
    Ref<BuildElement> Stand(int id, const Vector3& place, float yaw = 0) {
        // While this is set, Create takes the pose as it is given and heeds no limit of ownership.
        // It has to be false again before the next Drag, which must obey the rules for a player.
        BuildElementsController::loadIsTrue = true;
        const Ref<BuildElement> element =
            builder->Create(NameOf(id), {place, Quaternion::Euler(0, yaw, 0), Vector3::One});
        BuildElementsController::loadIsTrue = false;
        return element;
    }
    static void PointAt(const Vector3& place) {
        // The mouse goes to the pixel where the place is seen, so something nearer to the camera
        // on that line is pointed at instead. The frame afterwards lets a carried element follow.
        const Vector3 seen = Camera::Main()->ToScreen(place);
        InputFeed::MoveMouseTo({seen.x, seen.y});
        RunFrames(1);
    }
    Ref<BuildElement> Drag(int id, const Vector3& to) {
        // The button goes down first, because Create is given the finger of a pointer from
        // Input::Pointers.
        InputFeed::Press(Key::Mouse0);
        RunFrames(1);
        // It starts far below the field and comes up when it is pointed somewhere. startRotation
        // hands on the turn of the last element.
        const Pose below{{0, -1000, 0}, Quaternion::Euler(builder->startRotation), Vector3::One};
        const Ref<BuildElement> element = builder->Create(NameOf(id), below, Input::Pointers()[0].finger);
        // Create gives nothing when all that is owned is used up.
        if (element) PointAt(to);
        return element;
    }
    static void Drop() {
        InputFeed::Release(Key::Mouse0);
        RunFrames(2);
    }
    // A hut of one cell, without a roof.
    void BuildHut() {
        // A cell is 3 m wide, this one from 0 to 3 with its middle at 1.5. The walls stand on its
        // edges and look outwards: yaw 0 north, 90 east, 180 south and 270 west.
        Stand(2, {1.5f, 0.05f, 1.5f});
        Stand(1, {1.5f, 0, 3});
        Stand(1, {1.5f, 0, 0}, 180);
        Stand(1, {3, 0, 1.5f}, 90);
        Stand(1, {0, 0, 1.5f}, 270);
    }
};

TEST_F(BuildElementTests, ElementsGoWhereOneMeansThem) {
    struct Case {
        const char* what;
        int id;
        Vector3 pointed, place;
        float yaw;
    };
    constexpr int crate = 0, wall = 1, floor = 2, stairs = 3, roof = 4;
    BuildHut();
    // Surroundings for single cases: a lone floor, a floor with a wall on its north edge, stairs,
    // a floor one storey up and a crate, each away from the hut.
    Stand(floor, {-7.5f, 0.05f, 1.5f});
    Stand(floor, {-13.5f, 0.05f, 1.5f});
    Stand(wall, {-13.5f, 0, 3});
    Stand(stairs, {10.5f, 0, -4.5f});
    Stand(floor, {-7.5f, 3.05f, -10.5f});
    Stand(crate, {-1.5f, 0, -6});
    for (const Case& one : {
             // Floors, stairs and roofs go to the middle of a cell: x = 7 lies between 6 and 9 and
             // gives 7.5, z = -4 lies between -6 and -3 and gives -4.5. Walls go to an edge.
             // Crates on land or floor go to steps of half a metre, as 5.1 to 5 and -7.4 to -7.5.
             Case{"a floor fills the cell", floor, {7, 0, -4}, {7.5f, 0.05f, -4.5f}, 0},
             {"stairs stand on a floor", stairs, {-7, 0.05f, 1}, {-7.5f, 0, 1.5f}, 0},
             {"stairs beside a hut lead up to its roof", stairs, {-1.5f, 0, 1.5f}, {-1.5f, 0, 1.5f}, 90},
             {"a wall at the far edge of a floor", wall, {-7.5f, 0.05f, 2.5f}, {-7.5f, 0, 3}, 0},
             {"a wall at its left edge", wall, {-8.6f, 0.05f, 1.5f}, {-9, 0, 1.5f}, 270},
             {"a wall looks away from the floor, from outside too", wall, {-5.7f, 0, 1.5f}, {-6, 0, 1.5f}, 90},
             {"half a cell beyond a floor too", wall, {-5, 0, 1.5f}, {-6, 0, 1.5f}, 90},
             {"a wall on the land looks at its builder", wall, {-1.7f, 0, -13.5f}, {-1.5f, 0, -12}, 180},
             {"a wall on another one", wall, {1.5f, 2.8f, 0}, {1.5f, 3, 0}, 180},
             {"wherever one points at that", wall, {1.5f, 0.7f, 0}, {1.5f, 3, 0}, 180},
             {"a wall beside another one that hides its edge", wall, {-14, 0.5f, 3}, {-15, 0, 1.5f}, 270},
             {"a roof lies on its walls", roof, {1.5f, 2, 0}, {1.5f, 3, 1.5f}, 0},
             {"a roof over the middle of the hut", roof, {1.5f, 2, 2.9f}, {1.5f, 3, 1.5f}, 0},
             {"a ceiling, too", floor, {1.5f, 2.6f, 0}, {1.5f, 3.05f, 1.5f}, 0},
             {"a floor at the upper end of stairs", floor, {10.5f, 3, -1.5f}, {10.5f, 3.05f, -1.5f}, 0},
             {"from its last step too", floor, {10.5f, 2.9f, -3.2f}, {10.5f, 3.05f, -1.5f}, 0},
             {"a floor before the hut, after one went over it", floor, {1.5f, 0, -1.5f}, {1.5f, 0.05f, -1.5f}, 0},
             {"a bridge goes on from its edge", floor, {-7.5f, 3.05f, -9.2f}, {-7.5f, 3.05f, -7.5f}, 0},
             {"a crate on the land", crate, {5.1f, 0, -7.2f}, {5, 0, -7}, 0},
             {"a crate on a crate", crate, {-1.6f, 1, -6.1f}, {-1.5f, 1, -6}, 0},
             {"a crate before a crate", crate, {-1.5f, 0.4f, -6.5f}, {-1.5f, 0, -7}, 0},
             {"a crate on a floor", crate, {-7.4f, 0.05f, 1.1f}, {-7.5f, 0.05f, 1}, 0},
         }) {
        const Ref<BuildElement> element = Drag(one.id, one.pointed);
        ASSERT_TRUE(element) << one.what;
        EXPECT_LT(Vector3::Distance(element->Placed().pose.position, one.place), 0.03f)
            << one.what << PrintText(element->Placed().pose.position);
        EXPECT_LT(Quaternion::Angle(element->Placed().pose.rotation, Quaternion::Euler(0, one.yaw, 0)), 1) << one.what;
        EXPECT_TRUE(element->isCanSetup) << one.what;
        // Taken off while the button is still down, so nothing gets built and each case finds the
        // same field.
        builder->TakeOff();
        Drop();
    }
}

TEST_F(BuildElementTests, ADragEndsWithAnElementThatCanBeTurnedMovedAndTakenOff) {
    const Ref<BuildElement> crate = Drag(0, {5, 0, 5});
    Drop();
    EXPECT_EQ(crate->state, BuildElement::State::Edit);
    EXPECT_EQ(BuilderController::UsedElements[NameOf(0)], 1);
    builder->Turn(1);
    builder->Turn(1);  // while it turns: ignored
    // Long enough for one quarter turn. If the second call had counted, the crate would stand at
    // 180.
    Run(0.3);
    EXPECT_LT(Quaternion::Angle(crate->Object()->Rotation(), Quaternion::Euler(0, 90, 0)), 0.1f);

    PointAt({5, 0.5f, 5});
    InputFeed::Press(Key::Mouse0);
    RunFrames(1);
    // The press on the crate has picked it up again. The next line points at half its height,
    // where the crate itself is by then, and it must stay on the ground and not climb.
    PointAt({2, 0, 5});
    PointAt({2, 0.5f, 5});
    Drop();
    EXPECT_LT(Vector3::Distance(crate->Object()->Position(), {2, 0, 5}), 0.01f);

    Stand(1, {7.5f, 0, 9});
    PointAt({7.5f, 1.5f, 9});  // a tap on something else
    InputFeed::Press(Key::Mouse0);
    RunFrames(1);
    Drop();
    EXPECT_EQ(crate->state, BuildElement::State::Setuped);
    EXPECT_EQ(builder->Current()->Object()->Name(), NameOf(1));
    // Either key throws away what is being dragged and gives it back, so the count returns to the
    // one crate that stands.
    for (const Key key : {Key::Delete, Key::Escape}) {
        EXPECT_EQ(Drag(0, {})->Placed().pose.rotation, Quaternion::Euler(0, 90, 0));  // as the last one was turned
        InputFeed::Press(key);
        RunFrames(2);
        InputFeed::Release(key);
        Drop();
        EXPECT_EQ(BuilderController::UsedElements[NameOf(0)], 1);
    }
}

TEST_F(BuildElementTests, WhereNothingMayStandNothingStays) {
    const Ref<BuildElement> wall = Stand(1, {1.5f, 0, 3});
    Stand(0, {8, 0, 3});
    struct Case {
        const char* what;
        int id;
        Vector3 pointed;
    };
    // The zone is 4 m wide around x = 30. The wall would go to the edge at z = 3 from x = 6 to 9,
    // and the crate at x = 8 is in its way.
    for (const Case& one : {Case{"in a zone", 0, {30, 0, 0}}, {"a wall through a crate", 1, {6.8f, 0, 2.8f}}}) {
        const Ref<BuildElement> element = Drag(one.id, one.pointed);
        ASSERT_TRUE(element) << one.what;
        EXPECT_FALSE(element->isCanSetup) << one.what;
        // Letting go doesn't fix an element that may not stand there. CancelSelect then removes
        // it, and the Ref turns false.
        Drop();
        builder->CancelSelect();
        RunFrames(1);
        EXPECT_FALSE(element) << one.what;
    }
    // Whoever stood somewhere goes back there.
    PointAt({1.5f, 1, 3});
    InputFeed::Press(Key::Mouse0);
    RunFrames(1);
    Drop();
    // The first press and release selected the wall, and this press takes it along.
    InputFeed::Press(Key::Mouse0);
    RunFrames(1);
    PointAt({30, 0, 0});
    Drop();
    builder->CancelSelect();
    RunFrames(1);
    ASSERT_TRUE(wall);
    EXPECT_EQ(wall->Object()->Position(), Vector3(1.5f, 0, 3));
}

TEST_F(BuildElementTests, WhereSomebodyBeginsThereIsRoom) {
    Stand(2, {1.5f, 0.05f, 1.5f});
    BuilderController::MyElements["Respawn_Red"] = 5;
    const auto isFree = [&](const char* name, const Vector3& at) {
        const Ref<BuildElement> element = builder->Create(name, {{0, -1000, 0}, {}, Vector3::One});
        PointAt(at);
        // Read before TakeOff, which removes the element.
        const bool free = element->isCanSetup;
        builder->TakeOff();
        return free;
    };
    // The same place is free before a start stands there and taken afterwards, so the refusal is
    // due to that start and not to the floor. The next cell, 3 m further east, stays free.
    EXPECT_TRUE(isFree("Respawn_Red", {1.5f, 0.05f, 1.5f}));
    BuildElementsController::loadIsTrue = true;
    builder->Create("Respawn_Red", {{1.5f, 0.05f, 1.5f}, {}, Vector3::One});
    BuildElementsController::loadIsTrue = false;
    EXPECT_FALSE(isFree("Respawn_Red", {1.5f, 0.05f, 1.5f}));
    EXPECT_FALSE(isFree("BuildElement_0", {1.5f, 0.05f, 1.5f}));
    EXPECT_TRUE(isFree("Respawn_Red", {4.5f, 0, 1.5f}));
}

TEST_F(BuildElementTests, NewWallsLookAsTheLastOneThatWasTurned) {
    // Both walls go on bare land, where no floor or neighbour decides which way they look, so the
    // second has to take its direction from the turn of the first.
    Drag(1, {1.5f, 0, 1.5f});
    Drop();
    builder->Turn(1);
    Run(0.3);
    const Vector3 turned = builder->Current()->Object()->Forward();
    EXPECT_LT(Vector3::Distance(Drag(1, {10.5f, 0, 1.5f})->Placed().pose.rotation * Vector3::Forward, turned), 0.01f);
}

TEST_F(BuildElementTests, AWallTurnsRoundItsCell) {
    const Ref<BuildElement> wall = Stand(1, {1.5f, 0, 3});
    // Each quarter turn brings the wall to the next edge of the cell around (1.5, 1.5): from north
    // to east, south, west and back to north.
    for (const Vector3& place : {Vector3(3, 0, 1.5f), Vector3(1.5f, 0, 0), Vector3(0, 0, 1.5f), Vector3(1.5f, 0, 3)}) {
        wall->RotateBlock();
        wall->Turn(1);
        Run(0.3);
        EXPECT_LT(Vector3::Distance(wall->Object()->Position(), place), 0.001f);
    }
    wall->Turn(1);
    RunFrames(2);
    // Two frames are too few for a turn, so quitting has to complete it. The wall must end exactly
    // on the east edge at 90 and not somewhere between.
    wall->QuitRotateBlock();  // let go halfway
    EXPECT_LT(Vector3::Distance(wall->Object()->Position(), {3, 0, 1.5f}), 0.001f);
    EXPECT_LT(Quaternion::Angle(wall->Object()->Rotation(), Quaternion::Euler(0, 90, 0)), 0.1f);
}

TEST_F(BuildElementTests, TheMagnetJoinsWhatIsOfOneKind) {
    // This crate stands off the half-metre steps on purpose. The dragged one joins it at 6.3, 1 m
    // further and in line at z = 5.2. With the magnet off, the same pointing gives (7, 0, 5)
    // instead.
    Stand(0, {5.3f, 0, 5.2f});
    EXPECT_LT(Vector3::Distance(Drag(0, {6.9f, 0, 5})->Placed().pose.position, {6.3f, 0, 5.2f}), 0.01f);
    builder->TakeOff();
    // Two are owned, one to stand and one to drag.
    BuilderController::MyElements[NameOf(54)] = 2;
    Stand(54, {-8, 0, 5});
    EXPECT_LT(Vector3::Distance(Drag(54, {-17, 0, 5})->Placed().pose.position, {-17, 0, 5}), 0.01f);  // a tree
    builder->TakeOff();
    MagneteButton::MagneteActive = false;
    EXPECT_LT(Vector3::Distance(Drag(0, {6.9f, 0, 5})->Placed().pose.position, {7, 0, 5}), 0.01f);
}

TEST_F(BuildElementTests, NobodyHasMoreThanHeOwns) {
    for (int i = 0; i < 3; i++) Stand(0, {float(i) * 2, 0, 0});
    EXPECT_FALSE(Drag(0, {9, 0, 0}));
    // Loading goes past the limit, and the count then says 4 although 3 are owned.
    Stand(0, {8, 0, 0});  // but a map that was saved stays whole
    EXPECT_EQ(BuilderController::UsedElements[NameOf(0)], 4);
    EXPECT_TRUE(Drag(1, {9, 0, 0}));  // blocks for battles are never used up
}
