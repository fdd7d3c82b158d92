/*
 * The camera over the map is moved with a fed mouse, wheel and fingers, and the tests look at
 * where it comes to stand. Input is taken in once a frame, so each step of a gesture needs a frame
 * of its own. After larger movements the camera gets some time to glide to its goal. The limits in
 * the tests come from the field and the wall built in the constructor.
 */
#include "TouchCamera.h"

#include "Engine/Input/Input.h"
#include "Engine/Input/InputFeed.h"
#include "Engine/Program/Screen.h"
#include "Tests/World.h"

// Somebody looks at a field with a high wall.
struct TouchCameraTests : World {
    Ref<TouchCamera> eye;
    Ref<Camera> camera;

    TouchCameraTests() {
        Screen::SetSize(1280, 720);
        // The field reaches from -40 to 40 both ways. The wall stands on it at z 20, one thick,
        // with its top at a height of 20.
        Make("Field")->Add<BoxCollider>()->SetSize({80, 0.1f, 80});
        const Ref<SceneObject> wall = Make("Wall");
        wall->SetPosition({0, 10, 20});
        wall->Add<BoxCollider>()->SetSize({30, 20, 1});
        const Ref<SceneObject> object = Make("Eye");
        camera = object->Add<Camera>();
        camera->main = true;
        eye = object->Add<TouchCamera>();
        Run(1);
    }
    Vector3 Place() const { return eye->Object()->Position(); }
    static void Drag(Vector2 from, Vector2 way) {
        // The mouse goes to its start before it is pressed, so that the way there isn't taken for
        // a part of the drag.
        InputFeed::MoveMouseTo(from);
        InputFeed::Press(Key::Mouse0);
        RunFrames(1);
        InputFeed::MoveMouseTo(from + way);
        RunFrames(1);
        InputFeed::Release(Key::Mouse0);
        RunFrames(2);
    }
};

TEST_F(TouchCameraTests, TheMapFollowsTheFinger) {
    const Vector3 before = Place();
    Drag({500, 300}, {100, 0});
    // The map goes right with the finger, so the camera has to go left.
    EXPECT_LT(Place().x, before.x - 1);
    EXPECT_NEAR(Place().z, before.z, 0.01f);

    const Vector3 after = Place();
    InputFeed::MoveMouseTo({500, 300});
    InputFeed::Press(Key::Mouse0);
    // After this frame the pressed mouse is among the pointers; front() needs one that is there.
    RunFrames(1);
    eye->BlockPan(Input::Pointers().front().finger);  // it carries something
    InputFeed::MoveMouseTo({700, 300});
    RunFrames(2);
    EXPECT_EQ(Place(), after);
}

TEST_F(TouchCameraTests, WhoTurnsTheViewPressesNothingWithThatButton) {
    // Ways of 0 and 3 are no turn, and letting go counts as a click. A way of 60 turns the view
    // and swallows the click. The last 2 shows that nothing of that turn is left over.
    for (const auto& [way, turns] : {std::pair{0.f, false}, {3, false}, {60, true}, {2, false}}) {  // a hand trembles
        InputFeed::Press(Key::Mouse1);
        RunFrames(1);
        InputFeed::MoveMouseTo(Input::MousePosition() + Vector2{way, 0});
        RunFrames(1);
        InputFeed::Release(Key::Mouse1);
        RunFrames(1);
        EXPECT_NE(Input::WentUp(Key::Mouse1), turns) << "he may have chosen it for the menu";
    }
}

TEST_F(TouchCameraTests, NobodyLosesTheMap) {
    for (int i = 0; i < 40; i++) Drag({600, 100}, {0, -90});  // it was dragged far away
    Run(1);
    // The ray goes through the middle of the screen. It has to meet something at all, and no
    // further away than the field's edge at 40.
    const Ray ray = camera->ScreenRay({640, 360});
    const std::optional<Hit> seen = Physics::Ray(ray.origin, ray.direction);
    ASSERT_TRUE(seen);
    EXPECT_LE(seen->point.z, 40);
    for (const float notches : {30.f, -30.f}) {
        InputFeed::TurnWheel(notches);
        Run(1);
        EXPECT_GT(Place().y, 2);
        EXPECT_LT(Place().y, 90);
    }
}

TEST_F(TouchCameraTests, ItFliesOverWhatStandsThere) {
    float lowest = 100;
    for (int i = 0; i < 60; i++) {
        Drag({600, 300}, {0, -40});
        // Heights count only within 0.6 of the wall's middle, just beyond its half thickness of
        // 0.5. There the camera must be above the top at 20.
        if (std::abs(Place().z - 20) < 0.6f) lowest = std::min(lowest, Place().y);
    }
    EXPECT_GT(lowest, 20);
}

TEST_F(TouchCameraTests, FromAfarOneComesBackToWhereOneWas) {
    const Vector3 before = Place();
    eye->TerrainMode(true);
    Run(1);
    EXPECT_GT(Place().y, 30);
    // What is dragged from afar must not shift the place it comes back to.
    Drag({600, 300}, {100, 100});
    eye->TerrainMode(false);
    Run(1.5);
    EXPECT_LT(Vector3::Distance(Place(), before), 0.1f);
}

TEST_F(TouchCameraTests, TwoFingersBringItNearerAndTurnIt) {
    Input::SetPhoneLike(true);
    const Vector3 before = Place();
    const auto move = [](Vector2 way, TouchPhase phase) {
        // The fingers lie on opposite sides of the middle, so way is half their distance. From 100
        // to 200 that doubles, and the height halves.
        InputFeed::MoveFinger(1, phase, Vector2{640, 360} - way);
        InputFeed::MoveFinger(2, phase, Vector2{640, 360} + way);
        RunFrames(1);
    };
    move({100, 0}, TouchPhase::Began);
    move({200, 0}, TouchPhase::Moved);
    Run(1);
    EXPECT_NEAR(Place().y, before.y / 2, 0.5f);
    move({0, 200}, TouchPhase::Moved);
    Run(1);
    // From level to upright is a quarter turn. The remainder brings 270 to -90, so either
    // direction will do.
    EXPECT_NEAR(std::abs(std::remainder(eye->Object()->EulerAngles().y, 360.f)), 90, 1);
    move({0, 200}, TouchPhase::Ended);
    // This setting outlasts the test and has to be put back.
    Input::SetPhoneLike(false);
}
