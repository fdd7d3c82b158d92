/*
 * Checks how the character's movement feels: eyes that rise gradually over a step, stairs taken
 * downwards without falling, and a jump pressed just before landing. Each test holds the move
 * direction or presses jump, advances frames and reads positions and the Motor's ground contact.
 */
#include "CharacterWorld.h"
#include "Engine/Physics/Motor.h"
#include "PlayerSuit.h"

TEST_F(CharacterWorld, EyesRiseEvenlyOverAStep) {
    const Ref<SceneObject> step = Make("Step"), eyes = me->Object()->Child("Eyes");
    // The box is 2 high around y -0.5, so its top is at 0.5, and it begins at z 1.
    step->SetPosition({0, -0.5f, 6});
    step->Add<BoxCollider>()->SetSize({20, 2, 10});
    Run(0.5);

    float before = eyes->Position().y, most = 0;
    for (int i = 0; i < 50; i++) {
        me->SetMoveDirection(Vector3::Forward);
        RunFrames(1);
        most = std::max(most, eyes->Position().y - std::exchange(before, eyes->Position().y));
    }
    EXPECT_NEAR(me->Object()->Position().y, 0.5f, 0.1f);
    EXPECT_NEAR(before, me->Object()->Position().y + 1.62f, 0.05f);
    EXPECT_LT(most, 0.1f);
}

TEST_F(CharacterWorld, RunsDownStairsAsOnEvenGround) {
    constexpr int count = 60;
    for (int i = 0; i < count; i++) {
        const Ref<SceneObject> step = Make("Step");
        // Each step is 0.5 lower and 0.5 further on. The first one's top is at 60 * 0.5 + 0.25 =
        // 30.25, just under the start at 30.3.
        step->SetPosition({0, float(count - i) * 0.5f, float(i) * 0.5f});
        step->Add<BoxCollider>()->SetSize({10, 0.5f, 0.5f});
    }
    me->Object()->SetPosition({0, 30.3f, 0});
    Run(1);
    const float start = me->Object()->Position().z;
    for (int i = 0; i < 150; i++) {
        me->SetMoveDirection(Vector3::Forward);
        RunFrames(1);
        ASSERT_TRUE(me->Object()->Get<Motor>()->IsGrounded()) << i;
        ASSERT_FALSE(me->playerSuit->animator->State(0).starts_with("Fall")) << i;
    }
    EXPECT_NEAR(me->Object()->Position().z - start, 3 * me->Object()->Get<Motor>()->maxForwardSpeed, 1);
}

TEST_F(CharacterWorld, AJumpThatIsPressedShortlyBeforeTheGroundBeginsThere) {
    const auto isInAir = [this] { return !me->Object()->Get<Motor>()->IsGrounded(); };
    for (const auto& [pressedAt, jumpsAgain] : {std::pair{0.2f, false}, {0.5f, true}}) {  // of 0.58 s in the air
        me->Jump();
        Run(pressedAt);
        ASSERT_TRUE(isInAir());
        me->Jump();
        // Both rounds look 0.75 s after the first jump. A press at 0.2 s comes 0.38 s before
        // landing and is forgotten.
        Run(0.75f - pressedAt);
        EXPECT_EQ(isInAir(), jumpsAgain);
        Run(1);
        EXPECT_FALSE(isInAir()) << "once for each press";
    }
}
