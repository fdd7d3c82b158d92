/*
 * Walks a walker up a step, from a floor whose top is at 1 to one at 1.5, and checks in each of 50
 * frames that its eyes don't jump.
 */
#include "Engine/Input/InputFeed.h"
#include "Tests/World.h"
#include "WalkerEyes.h"

struct SoftStepsTests : World {};

TEST_F(SoftStepsTests, EyesRiseEvenlyOverAStep) {
    Make("Ground")->Add<BoxCollider>()->SetSize({20, 2, 20});
    const Ref<SceneObject> step = Make("Step");
    step->SetPosition({0, 0.5f, 6});
    step->Add<BoxCollider>()->SetSize({20, 2, 10});
    const Ref<SceneObject> walker = Copy("Playground/Walker", Vector3(0, 1.05f, 0)), eyes = walker->Child("Eyes");
    Run(0.5);
    InputFeed::Press(Key::W);

    float before = eyes->Position().y, most = 0;
    for (int i = 0; i < 50; i++) {
        RunFrames(1);
        // Keeps the largest rise within one frame; exchange stores this height for the next
        // comparison.
        most = std::max(most, eyes->Position().y - std::exchange(before, eyes->Position().y));
    }
    EXPECT_NEAR(walker->Position().y, 1.5f, 0.1f);
    EXPECT_NEAR(before, walker->Position().y + 1.62f, 0.05f);
    EXPECT_LT(most, 0.1f);
}
