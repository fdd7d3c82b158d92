/*
 * Feeds key, mouse and finger events into InputFeed and checks what Input says of them in the
 * frames that follow. Events show from the next frame on, so the tests feed first, then run frames
 * and ask.
 */
#include "Engine/Input/Input.h"

#include "Engine/Input/InputFeed.h"
#include "Engine/Program/Program.h"
#include "Tests/World.h"

struct InputTests : World {
    // Phone mode and held keys would outlive the test; they are put back here, and the frames let
    // the releases arrive before the next one begins.
    ~InputTests() override {
        Input::SetPhoneLike(false);
        InputFeed::ReleaseAll();
        RunFrames(3);
    }
};

TEST_F(InputTests, APressShorterThanAFrameIsSeen) {
    InputFeed::Press(Key::Space);
    // Both come in one frame; the release is told a frame later, so that the press isn't missed.
    InputFeed::Release(Key::Space);
    RunFrames(1);
    EXPECT_TRUE(Input::WentDown(Key::Space));
    EXPECT_TRUE(Input::IsHeld(Key::Space));
    RunFrames(1);
    EXPECT_FALSE(Input::WentDown(Key::Space));
    EXPECT_TRUE(Input::WentUp(Key::Space));
    EXPECT_FALSE(Input::IsHeld(Key::Space));
}

TEST_F(InputTests, AxesFollowKeysAndMouse) {
    InputFeed::Press(Key::A);
    InputFeed::Press(Key::UpArrow);
    InputFeed::MoveMouseBy({40, -20});
    RunFrames(1);
    EXPECT_EQ(Input::Axis("Horizontal"), -1);
    EXPECT_EQ(Input::Axis("Vertical"), 1);
    // One pixel counts 0.05: 40 give 2 and -20 give -1.
    EXPECT_FLOAT_EQ(Input::Axis("Mouse X"), 2);
    EXPECT_FLOAT_EQ(Input::Axis("Mouse Y"), -1);
    RunFrames(1);
    EXPECT_EQ(Input::Axis("Mouse X"), 0);
}

// The left button through a whole drag, and what counts as a finger on a desktop and on a phone.
TEST_F(InputTests, TheLeftButtonIsAFinger) {
    for (const bool phone : {false, true}) {
        Input::SetPhoneLike(phone);
        InputFeed::MoveMouseTo({100, 50});
        InputFeed::Press(Key::Mouse0);
        InputFeed::MoveMouseTo({110, 50});
        InputFeed::Release(Key::Mouse0);
        std::vector<TouchPhase> phases;
        // All four events were fed before the first frame: it shows Began, the next one Ended, and
        // then the finger is gone.
        for (RunFrames(1); !Input::Pointers().empty(); RunFrames(1)) {
            phases.push_back(Input::Pointers()[0].phase);
            EXPECT_EQ(Input::Pointers()[0].finger, phone ? 1 : 0) << "another press is another finger";
            EXPECT_EQ(Input::Touches().size(), phone ? 1 : 0);
        }
        EXPECT_EQ(phases, (std::vector{TouchPhase::Began, TouchPhase::Ended}));
    }
}

TEST_F(InputTests, OnAPhoneTheFirstFingerIsTheMouse) {
    Input::SetPhoneLike(true);
    InputFeed::MoveFinger(71, TouchPhase::Began, {10, 20});
    InputFeed::MoveFinger(72, TouchPhase::Began, {500, 20});
    RunFrames(1);
    EXPECT_TRUE(Input::WentDown(Key::Mouse0));
    EXPECT_EQ(Input::MousePosition(), (Vector2{10, 20}));
    ASSERT_EQ(Input::Touches().size(), 2u);
    // Fingers are numbered from 0 in the order in which they come, whatever id was fed: 72 is
    // finger 1.
    EXPECT_EQ(Input::Touches()[1].finger, 1);

    // Whoever leaves the game lets go of all, and every finger is told its end.
    Program::SetFocused(false);
    RunFrames(1);
    EXPECT_FALSE(Input::IsHeld(Key::Mouse0));
    EXPECT_EQ(Input::Touches()[0].phase, TouchPhase::Canceled);
    RunFrames(1);
    EXPECT_TRUE(Input::Touches().empty());
}
