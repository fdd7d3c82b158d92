/*
 * Walks motors through small worlds of boxes and checks where they end up, in several tests at 20,
 * 60 and 144 frames a second, since movement that holds at one rate may fail at another. MakeBox
 * builds the surroundings, MakeWalker adds someone and stores his frame rate, and Pass then runs
 * frames at that stored rate. So a walker has to be made before time can pass at his rate. On the
 * bare floor his position rests at y 1, with his feet at 0.
 */
#include "Engine/Physics/Motor.h"
#include "Engine/Physics/Physics.h"
#include "Tests/World.h"

namespace {
    struct WalkTests : World {
        static Ref<SceneObject> MakeBox(
            const Vector3& place, const Vector3& size, const Vector3& turn = {}, Ref<SceneObject> parent = {}) {
            const auto object = Make("Box", parent);
            // The place counts in the world even below a parent, so callers convert local places
            // with ToWorld first.
            object->SetPosition(place);
            object->SetEulerAngles(turn);
            object->Add<BoxCollider>()->SetSize(size);
            return object;
        }
        // The middle at -0.5 and a height of 1 put the top at y 0.
        Ref<SceneObject> floor = MakeBox({0, -0.5f, 0}, {100, 1, 100});
        static constexpr float rates[] = {20, 60, 144};
        float rate = 60;  // of the frames, a second

        Ref<Motor> MakeWalker(const Vector3& place, float fps) {
            rate = fps;
            const auto object = Make("Walker");
            object->SetPosition(place);
            object->Add<CharacterController>()->SetRadius(0.35f);
            return object->Add<Motor>();
        }
        void Pass(float seconds) const {
            // Rounding guards against products slightly below a whole number: 1 / 144 s at 144
            // frames a second must give one frame, not none.
            for (int i = 0; i < int(std::lround(seconds * rate)); i++) Frame::Run(1 / rate);
        }
    };
}

TEST_F(WalkTests, NobodyHangsAtTheFootOfSteepSlopes) {
    for (const float steep : {52.f, 60.f, 75.f}) {
        // Tipping an upright slab by 90 - steep gives a face at the wanted angle: 38 degrees for
        // 52. Its middle is at floor height, so the face rises straight out of the floor, at about
        // z 9.4.
        const auto slope = MakeBox({0, 0, 10}, {6, 10, 1}, {90 - steep, 0, 0});
        for (const float fps : rates) {
            const Ref<Motor> walker = MakeWalker({0, 1, 6}, fps);
            walker->inputMoveDirection = Vector3::Forward;
            Pass(1.5f);
            // He must get to the foot, past z 8, yet neither climb nor hang above the floor there.
            EXPECT_NEAR(walker->Object()->Position().y, 1, 0.01f) << steep;
            EXPECT_GT(walker->Object()->Position().z, 8);
            walker->Object()->DestroyNow();
        }
        slope->DestroyNow();
    }
}

TEST_F(WalkTests, StairsAreClimbedAtAnySpeed) {
    for (const auto& [depth, height] : {std::pair{0.25f, 0.25f}, {0.5f, 0.5f}, {0.3f, 0.2f}}) {
        std::vector<Ref<SceneObject>> steps;
        // Each block stands on the floor and is one step taller than the last. Being 10 long,
        // their fronts lie at z 2, 2 + depth and so on, and the top one leaves room to stop on.
        for (int i = 0; i < 4; i++)
            steps.push_back(
                MakeBox({0, height * float(i + 1) / 2, 7 + depth * float(i)}, {4, height * float(i + 1), 10}));
        for (const float fps : rates)
            for (const float speed : {0.5f, 6.f}) {
                const Ref<Motor> walker = MakeWalker({0, 1, 1.5f}, fps);
                walker->maxForwardSpeed = speed;
                walker->inputMoveDirection = Vector3::Forward;
                // Enough time for 3 m at either speed, from z 1.5 to about 4.5; the farthest front
                // is at 2 + 3 * 0.5 = 3.5.
                Pass(3 / speed);
                EXPECT_NEAR(walker->Object()->Position().y, 1 + height * 4, 0.04f)
                    << depth << " at " << speed << " m/s, " << fps;
                walker->Object()->DestroyNow();
            }
        for (const auto& step : steps) step->DestroyNow();
    }
}

TEST_F(WalkTests, WhoeverIsStuckBetweenThingsCanJump) {
    // The inner faces are at x -0.3 and 0.3. A gap of 0.6 is narrower than his 0.7, so he is held
    // at the edges with nothing under his middle.
    MakeBox({-1.3f, 1, 0}, {2, 2, 2});
    MakeBox({1.3f, 1, 0}, {2, 2, 2});
    const Ref<Motor> walker = MakeWalker({0.05f, 3.5f, 0}, 60);
    Pass(1);
    EXPECT_TRUE(walker->IsGrounded());
    walker->inputJump = true;
    Pass(0.2f);
    EXPECT_GT(walker->Velocity().y, 0);
}

// Whoever walks leans on it, or it begins above his shoulder, as a ledge does.
TEST_F(WalkTests, AWallBesideHimIsNoCeiling) {
    for (const float begins : {0.f, 1.75f})
        for (float turned = 0; turned < 180; turned += 7) {
            const Vector3 way = Quaternion::Euler(0, turned, 0) * Vector3::Forward;
            // The near face is 1.325 - 1 = 0.325 from his middle, less than his radius of 0.35, so
            // he touches the full wall from the start.
            const auto wall = MakeBox(way * 1.325f + Vector3::Up * (begins + 2), {6, 4, 2}, {0, turned, 0});
            const Ref<Motor> walker = MakeWalker({0, 1, 0}, 60);
            walker->inputMoveDirection = begins == 0 ? way : Vector3();
            Pass(0.2f);
            walker->inputJump = true;
            Pass(0.2f);
            EXPECT_GT(walker->Object()->Position().y, 1.5f) << begins << " turned by " << turned;
            walker->Object()->DestroyNow();
            wall->DestroyNow();
        }
}

TEST_F(WalkTests, MovingGroundCarriesThroughNoWall) {
    // It begins at y 0.6, so the cabin's floor, whose top is at 0.5, slides through below while
    // the rider is stopped.
    MakeBox({4, 1.6f, 0}, {0.1f, 2, 4});
    for (const float fps : rates) {
        const auto cabin = Make("Cabin");
        MakeBox({0, 0.25f, 0}, {3, 0.5f, 3}, {}, cabin);
        const auto ride = [&](const Vector3& velocity) {
            for (int i = 0; i < int(fps); i++) {
                // The ground moves before the frame runs, by up to 0.6 m at once in the second
                // ride at 20 frames a second.
                cabin->SetPosition(cabin->Position() + velocity * (1 / fps));
                Pass(1 / fps);
            }
        };
        const Ref<Motor> walker = MakeWalker({0, 1.5f, 0}, fps);
        Pass(0.1f);
        ride({10, 0, 0});
        // The wall's near face at 3.95 less his radius of 0.35 leaves him at 3.6, though the cabin
        // goes on to 10.
        EXPECT_NEAR(walker->Object()->Position().x, 3.6f, 0.1f) << fps;

        // Its own wall takes him along.
        MakeBox(cabin->ToWorld({-1.4f, 1.5f, 0}), {0.1f, 2, 3}, {}, cabin);
        walker->Object()->SetPosition(cabin->ToWorld({-0.9f, 1.5f, 0}));
        Pass(0.1f);
        ride({12, 6, 0});
        // Measured in the cabin, he has to stay where he was put while it moves both sideways and
        // up.
        EXPECT_NEAR(Vector3::Distance(cabin->ToLocal(walker->Object()->Position()), {-0.9f, 1.5f, 0}), 0, 0.02f) << fps;
        for (const auto& one : {cabin, walker->Object()}) one->DestroyNow();
    }
}

TEST_F(WalkTests, CratesArePushedAtThePaceOfWhoeverWalks) {
    for (const float fps : rates) {
        const auto crate = MakeBox({0, 0.5f, 2}, Vector3::One);
        crate->Add<Rigidbody>();
        const Ref<Motor> walker = MakeWalker({0, 1, 0}, fps);
        walker->inputMoveDirection = Vector3::Forward;
        Pass(1.5f);
        // He meets the crate after about 1.15 m, so most of the way is covered while pushing.
        EXPECT_NEAR(walker->Object()->Position().z, 8.3f, 0.5f) << fps;
        for (const auto& one : {crate, walker->Object()}) one->DestroyNow();
    }
}

// Over a heap of boxes that lie in all ways: always outside of them, and at rest with something under the feet.
TEST_F(WalkTests, RoughGroundHoldsEverybody) {
    // Seeded once, before the loop over the rates: the walkers share one heap, but each continues
    // the random sequence and so goes other ways.
    Random::Seed(3);
    for (int i = 0; i < 150; i++)
        MakeBox({Random::Between(-9.f, 9.f), Random::Between(-0.5f, 1.5f), Random::Between(-9.f, 9.f)},
            {Random::Between(0.2f, 3.f), Random::Between(0.2f, 2.f), Random::Between(0.2f, 3.f)},
            {Random::Between(-90.f, 90.f), Random::Between(0.f, 360.f), i % 2 ? 0 : Random::Between(-90.f, 90.f)});
    for (const float fps : rates) {
        const Ref<Motor> walker = MakeWalker({0, 6, 0}, fps);
        const Ref<SceneObject> object = walker->Object();
        float walked = 0;
        for (int i = 0; i < 150; i++) {
            const Vector3 from = object->Position(), home = Vector3{-from.x, 0, -from.z}.Normalized();
            // Beyond 10 m from the origin he turns back, which keeps him around the heap.
            walker->inputMoveDirection =
                from.Length() > 10 ? home : Quaternion::Euler(0, Random::Between(0.f, 360.f), 0) * Vector3::Forward;
            walker->inputJump = i % 3 == 0;
            Pass(0.5f);
            walked += Vector3::Distance(from, object->Position());
            walker->inputMoveDirection = {};
            walker->inputJump = false;
            Pass(1);
            const Vector3 place = object->Position();
            // An assertion, as further rounds mean nothing once he has sunk through the floor.
            ASSERT_GT(place.y, 0.9f) << fps << " " << i;
            EXPECT_TRUE(walker->IsGrounded()) << fps << " " << i << " at " << PrintText(place);
            // The centre is 0.35 above his feet, that of a ball with his radius. Grown to 0.4 it
            // must touch something besides himself; shrunk to 0.3 it may find one collider at
            // most, which leaves room only for his own.
            EXPECT_GT(Physics::OverlapSphere(place - Vector3::Up * 0.65f, 0.4f).size(), 1u) << fps << " " << i;
            EXPECT_LE(Physics::OverlapSphere(place - Vector3::Up * 0.65f, 0.3f).size(), 1u) << fps << " " << i;
        }
        // Keeps the test from passing with a walker who is stuck: it asks for about 1.3 m a round.
        EXPECT_GT(walked, 200) << fps;
        object->DestroyNow();
    }
}

TEST_F(WalkTests, WhatMovesPushesNobodyThroughWallsAndFloors) {
    MakeBox({0, 2, 1}, {6, 4, 0.2f});
    for (const Vector3& way : {Vector3::Forward, -Vector3::Up}) {
        const Ref<Motor> walker = MakeWalker({0, 1, 0.5f}, 60);
        const auto robot = MakeBox({}, Vector3::One);
        robot->Add<Rigidbody>()->SetKinematic(true);
        // The robot comes 0.1 m closer each frame, first from behind towards the wall, then from
        // above towards the floor, until it overlaps him and he has no room left.
        for (float left = 2; left > 0.2f; left -= 0.1f) {
            robot->SetPosition(Vector3(0, 1, 0.5f) - way * left);
            Frame::Run(1 / rate);
        }
        const Vector3 place = walker->Object()->Position();
        // Touching the wall, whose face is at 0.9, puts him at 0.55.
        EXPECT_LT(place.z, 0.6f);
        EXPECT_GT(place.y, 0.9f);
        walker->Object()->DestroyNow();
        robot->DestroyNow();
    }
}
