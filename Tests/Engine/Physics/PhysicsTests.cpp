/*
 * Checks casts, overlaps, falling bodies, the walking motor, hinges and wheels against numbers
 * that follow from the sizes of the boxes. Each test gets a floor with its top at y 0, and many
 * expected heights count from there. Queries are asked right after something was changed, with no
 * frame between, while movements and notices need frames to pass. Notices are gathered as strings
 * by one component, and another switches its object off as soon as it is touched.
 */
#include "Engine/Physics/Joint.h"
#include "Engine/Physics/MeshCollider.h"
#include "Engine/Physics/Motor.h"
#include "Engine/Physics/Physics.h"
#include "Engine/Physics/PhysicsNotices.h"
#include "Engine/Physics/WheelCollider.h"
#include "Tests/World.h"

namespace {
    class Listener : public Component, public TriggerNotices, public ContactNotices {
    public:
        std::vector<std::string> heard;
        void OnTriggerEntered(const Ref<Collider>& other) override { heard.push_back("in " + other->Object()->Name()); }
        void OnTriggerLeft(const Ref<Collider>& other) override {
            heard.push_back("out " + (other ? other->Object()->Name() : "nobody"));
        }
        void OnContactBegun(const Ref<Collider>& other, const Vector3&, const Vector3&) override {
            heard.push_back("hit " + other->Object()->Name());
        }

    private:
        DESCRIBE(Listener, (Component), ())
    };

    class Pickup : public Component, public TriggerNotices {
    public:
        int times = 0;
        void OnTriggerEntered(const Ref<Collider>&) override {
            times++;
            // Done in the middle of the notice, while the same step may have more entries to tell.
            Object()->SetActive(false);
        }

    private:
        DESCRIBE(Pickup, (Component), ())
    };

    struct PhysicsTests : World {
        static Ref<BoxCollider> MakeBox(
            const std::string& name, const Vector3& place, const Vector3& size = Vector3::One) {
            const auto object = Make(name);
            object->SetPosition(place);
            const Ref<BoxCollider> box = object->Add<BoxCollider>();
            box->SetSize(size);
            return box;
        }
        // A member, so it is there before a test's first line. It reaches 50 m to each side.
        Ref<BoxCollider> floor = MakeBox("Floor", {0, -0.5f, 0}, {100, 1, 100});

        static Ref<Motor> MakeWalker(const Vector3& place) {
            const auto object = Make("Walker");
            object->SetPosition(place);
            const Ref<CharacterController> controller = object->Add<CharacterController>();
            // The tests count on this radius where a walker stops at a wall.
            controller->SetRadius(0.35f);
            return object->Add<Motor>();
        }
    };
}

TEST_F(PhysicsTests, CastsSeeWhatWasMovedBefore) {
    const auto box = MakeBox("Box", {0, 1, 5});
    auto hit = Physics::Ray({0, 1, 0}, Vector3::Forward);
    ASSERT_TRUE(hit);
    EXPECT_EQ(hit->object->Name(), "Box");
    // The middle is at 5 and the near side half a metre before it.
    EXPECT_NEAR(hit->distance, 4.5f, 0.01f);
    EXPECT_EQ(hit->normal, -Vector3::Forward);

    box->Object()->SetPosition({0, 1, 9});
    // No frame has run since the box was moved, so the query itself must see the new place.
    EXPECT_NEAR(Physics::Ray({0, 1, 0}, Vector3::Forward)->distance, 8.5f, 0.01f);
    // The near side is now 8.5 m away, beyond the 8 m that this ray has.
    EXPECT_FALSE(Physics::Ray({0, 1, 0}, Vector3::Forward, 8));
    EXPECT_FALSE(Physics::Ray({0, 1, 0}, Vector3::Forward, 100, LayerMask::Only(7)));
    box->Object()->SetLayer(7);
    EXPECT_TRUE(Physics::Ray({0, 1, 0}, Vector3::Forward, 100, LayerMask::Only(7)));
    box->SetEnabled(false);
    EXPECT_FALSE(Physics::Ray({0, 1, 0}, Vector3::Forward));
}

TEST_F(PhysicsTests, RaysPassOverWhatTheyStartInAndOverlapsReportIt) {
    MakeBox("Here", {0, 1, 0});
    MakeBox("There", {0, 1, 3})->SetTrigger(true);
    // The ray starts in Here and passes over it. There is a trigger and is hit all the same.
    EXPECT_EQ(Physics::Ray({0, 1, 0}, Vector3::Forward)->object->Name(), "There");
    EXPECT_EQ(Physics::SphereCast({0, 1, 0}, 0.1f, Vector3::Forward)->object->Name(), "There");
    const auto near = Physics::OverlapSphere({0, 1, 0}, 0.1f);
    ASSERT_EQ(near.size(), 1u);
    EXPECT_EQ(near[0]->Object()->Name(), "Here");
    // The size is given as halves: z goes from 0.3 to 2.7 and so reaches into Here, which ends at
    // 0.5, and There, which begins at 2.5.
    EXPECT_EQ(Physics::OverlapBox({0, 1, 1.5f}, {0.1f, 0.1f, 1.2f}).size(), 2u);
    // Runs 1 m above the floor, so just the two boxes are met, this time both from outside.
    EXPECT_EQ(Physics::RayAll({0, 1, -5}, Vector3::Forward).size(), 2u);
}

TEST_F(PhysicsTests, OverlapsFindWhatTheyLieInWhereverThatIs) {
    const auto body = MakeBox("Body", {3, 8, 12}, {1, 0.72f, 0.62f});
    int missed = 0;
    for (int i = 0; i < 20000; i++) {
        // Half the body's size in each direction, so the middle of each sphere lies within the
        // box. The floor is more than 6 m below and can't answer in its stead.
        const Vector3 inside{
            Random::Between(-0.5f, 0.5f), Random::Between(-0.36f, 0.36f), Random::Between(-0.31f, 0.31f)};
        missed += Physics::OverlapSphere(body->Object()->Position() + inside, 0.8f).empty();
    }
    EXPECT_EQ(missed, 0);
}

TEST_F(PhysicsTests, CastsAreExactOverAnyLength) {
    MakeBox("Box", {0, 1, 200});
    EXPECT_NEAR(Physics::Ray({0, 1, 0}, Vector3::Forward)->distance, 199.5f, 0.01f);
    EXPECT_NEAR(Physics::Ray({30, 40, 30}, -Vector3::Up)->distance, 40, 0.01f);
    // The distance is that of the sphere's middle, which stops a radius of 0.5 above the floor.
    EXPECT_NEAR(Physics::SphereCast({30, 40, 30}, 0.5f, -Vector3::Up)->distance, 39.5f, 0.02f);
}

// A grid of blocks asks which places are free: neighbours only lie against each other.
TEST_F(PhysicsTests, WhatOnlyLiesAgainstABoxIsNotInIt) {
    MakeBox("Neighbour", {10.3f, 1, 7.7f});
    // The neighbour ends at x 10.8, and 11.3 - 0.5 is 10.8 too: the faces touch and nothing is
    // shared. The next query begins at 10.78 and reaches 2 cm in.
    EXPECT_TRUE(Physics::OverlapBox({11.3f, 1, 7.7f}, {0.5f, 0.45f, 0.5f}).empty());
    EXPECT_EQ(Physics::OverlapBox({11.28f, 1, 7.7f}, {0.5f, 0.45f, 0.5f}).size(), 1u);
    // A query that lies wholly inside and touches no face must find the box as well.
    EXPECT_EQ(Physics::OverlapBox({10.3f, 1, 7.7f}, {0.01f, 0.01f, 0.01f}).size(), 1u);
    Make("Crate")->Add<ModelCollider>()->SetPath("crate");
    EXPECT_EQ(Physics::OverlapBox({0, 0.5f, 0}, {0.1f, 0.1f, 0.1f}).size(), 1u) << "a model is made of several boxes";
}

TEST_F(PhysicsTests, ModelsCanBeHitOnTheirFaces) {
    const auto box = Make("Crate");
    box->SetPosition({20, 5, 0});
    box->SetLocalScale({2, 2, 2});
    box->Add<MeshCollider>()->SetPath("crate");
    const auto hit = Physics::Ray({20.3f, 20, 0.2f}, -Vector3::Up);
    // One centimetre beside the first hit, to compare the places on the texture.
    const auto beside = Physics::Ray({20.31f, 20, 0.2f}, -Vector3::Up);
    ASSERT_TRUE(hit && beside);
    EXPECT_EQ(hit->object, box);
    EXPECT_GT(hit->normal.y, 0.99f);
    const Vector2 change = beside->textureCoordinate - hit->textureCoordinate;
    // The squares mean a change between 0.0001 and about 0.03: the coordinate follows the point
    // within a face instead of being one value for all of it, and doesn't jump.
    EXPECT_GT(change.SquaredLength(), 1e-8f);
    EXPECT_LT(change.SquaredLength(), 1e-3f);

    // Triangles suit things that stand still; a body that falls needs a convex shape.
    box->Get<MeshCollider>()->SetConvex(true);
    box->Add<Rigidbody>();
    Run(3);
    // The crate fell from 5 m, so it has to lie on the floor now and not below it.
    EXPECT_GT(box->Position().y, -0.1f);
    EXPECT_LT(box->Position().y, 2);
}

TEST_F(PhysicsTests, BodiesFallAndTell) {
    const auto box = MakeBox("Crate", {0, 3, 0});
    const Ref<Listener> crate = box->Object()->Add<Listener>();
    box->Object()->Add<Rigidbody>();
    // A flat zone between y 1.4 and 1.6, through which the crate falls on its way, so it has left
    // again before the floor is hit.
    const auto zone = MakeBox("Zone", {0, 1.5f, 0}, {2, 0.2f, 2});
    zone->SetTrigger(true);
    const Ref<Listener> ears = zone->Object()->Add<Listener>();
    Run(3);
    EXPECT_NEAR(box->Object()->Position().y, 0.5f, 0.03f);
    EXPECT_EQ(crate->heard, (std::vector<std::string>{"in Zone", "out Zone", "hit Floor"}));
    EXPECT_EQ(ears->heard, (std::vector<std::string>{"in Crate", "out Crate"}));
}

TEST_F(PhysicsTests, WalkersClimbStepsAndStopAtWalls) {
    // Tops at 0.5, 1, 1.5 and 2. Each step is 1.01 m deep at a distance of 1 m, so neighbours
    // overlap by 1 cm and leave no crack.
    for (int i = 0; i < 4; i++) MakeBox("Step", {0, 0.25f + 0.5f * float(i), 3 + float(i)}, {4, 0.5f, 1.01f});
    MakeBox("Landing", {0, 1, 12}, {4, 2, 10});
    MakeBox("Wall", {0, 4, 15}, {4, 4, 1});
    const Ref<Motor> walker = MakeWalker({0, 1.05f, 0});
    // Starts a little above the floor and is given time to settle, as being grounded comes from
    // touching it.
    Run(0.5);
    EXPECT_TRUE(walker->IsGrounded());
    walker->inputMoveDirection = Vector3::Forward;
    Run(4);
    // The landing is 2 m high and the walker's middle 1 m above his feet.
    EXPECT_NEAR(walker->Object()->Position().y, 3, 0.06f);
    // The wall's near side is at 14.5, and the radius of 0.35 keeps the middle that far off.
    EXPECT_NEAR(walker->Object()->Position().z, 14.5f - 0.35f, 0.05f);
    walker->inputMoveDirection = -Vector3::Forward;
    Run(4);
    // Back down on the floor, so the steps work in both directions.
    EXPECT_NEAR(walker->Object()->Position().y, 1, 0.06f);
}

TEST_F(PhysicsTests, JumpsHaveTheirHeight) {
    const Ref<Motor> walker = MakeWalker({0, 1.02f, 0});
    walker->baseHeight = 1.5f;
    Run(0.3);
    // Measured after settling, as the start lies slightly higher and would falsify the height of
    // the jump.
    const float ground = walker->Object()->Position().y;
    float highest = 0;
    walker->inputJump = true;
    // 60 frames are 1.2 s, enough to go up and be down again, which the last check demands.
    for (int i = 0; i < 60; i++) {
        RunFrames(1);
        highest = std::max(highest, walker->Object()->Position().y - ground);
    }
    EXPECT_NEAR(highest, 1.5f, 0.05f);
    EXPECT_TRUE(walker->IsGrounded());
}

// Whoever is reborn somewhere else stays there, also when the ground has just carried them.
TEST_F(PhysicsTests, APositionThatIsWrittenHolds) {
    const Ref<Motor> walker = MakeWalker({0, 1.02f, 0});
    Run(0.3);
    ASSERT_TRUE(walker->IsGrounded());
    walker->Object()->SetPosition({20, 1, 5});
    Run(0.1);
    // Compared exactly: neither the ground nor a leftover movement may add anything to what was
    // written.
    EXPECT_EQ(walker->Object()->Position(), Vector3(20, 1, 5));
    // Without its controller the motor has nothing to move, so the walker stays 9 m up instead of
    // falling.
    walker->Object()->Get<CharacterController>()->SetEnabled(false);
    walker->Object()->SetPosition({20, 9, 5});
    Run(0.3);
    EXPECT_EQ(walker->Object()->Position(), Vector3(20, 9, 5));
}

TEST_F(PhysicsTests, TheFallHasItsHighestSpeedAndCanLift) {
    const Ref<Motor> walker = MakeWalker({0, 90, 0});
    Run(2);
    // Two seconds are enough to reach the highest speed of 20, and 90 m are high enough not to
    // land before.
    EXPECT_NEAR(walker->Velocity().y, -20, 0.01f);
    walker->maxFallSpeed = 5;
    RunFrames(1);
    // A lower limit cuts the speed within one frame, without slowing down bit by bit.
    EXPECT_NEAR(walker->Velocity().y, -5, 0.01f);
    // The limit is used with its sign: the velocity goes to minus the limit, so -3 gives 3
    // upwards.
    walker->maxFallSpeed = -3;
    Run(0.5);
    EXPECT_NEAR(walker->Velocity().y, 3, 0.01f);
}

TEST_F(PhysicsTests, MovingGroundCarries) {
    const auto lift = MakeBox("Lift", {0, 0.5f, 0}, {3, 1, 3});
    const Ref<Motor> walker = MakeWalker({0, 2.02f, 1});
    Run(0.3);
    // 100 frames of 0.04 and 0.02 m bring the lift 4 m to the side and 2 m up. The walker gets no
    // input, so whatever he moves comes from the ground.
    for (int i = 0; i < 100; i++) {
        lift->Object()->SetPosition(lift->Object()->Position() + Vector3{0.04f, 0.02f, 0});
        RunFrames(1);
    }
    EXPECT_NEAR(walker->Object()->Position().x, 4, 0.1f);
    EXPECT_NEAR(walker->Object()->Position().y, 4, 0.1f);
}

TEST_F(PhysicsTests, HingesHoldAndTurn) {
    const auto door = MakeBox("Door", {0.5f, 1.2f, 0}, {1, 2, 0.1f});
    const Ref<Rigidbody> body = door->Object()->Add<Rigidbody>();
    const Ref<HingeJoint> hinge = door->Object()->Add<HingeJoint>();
    // The door's middle is at x 0.5, so this puts the hinge on the line x 0, which the check in
    // the loop holds on to.
    hinge->anchor = {-0.5f, 0, 0};
    hinge->lowest = -90;
    hinge->highest = 90;
    RunFrames(2);
    // Pushes at the free edge, as far from the hinge as possible, so that the impulse turns the
    // door.
    body->AddForceAt({0, 0, 3}, {1, 1.2f, 0}, ForceMode::Impulse);
    float widest = 0;
    for (int i = 0; i < 100; i++) {
        RunFrames(1);
        widest = std::max(widest, std::abs(door->Object()->Position().z));
        EXPECT_NEAR(Vector3::Distance(door->Object()->ToWorld({-0.5f, 0, 0}), {0, 1.2f, 0}), 0, 0.1f);
    }
    // The middle goes round the hinge at a distance of 0.5 m, so z gets that large only when the
    // door stands at a right angle.
    EXPECT_NEAR(widest, 0.5f, 0.05f);
}

TEST_F(PhysicsTests, AWheelDrivesABodyOfAnyWeight) {
    for (const float mass : {1.f, 200.f}) {
        const auto cart = Make("Cart");
        // The carts aren't cleared away between rounds, so the mass also puts them at different
        // places, x 1 and x 20.
        cart->SetPosition({std::min(mass, 20.f), 0.6f, 0});
        cart->Add<SphereCollider>()->SetRadius(0.3f);
        const Ref<Rigidbody> body = cart->Add<Rigidbody>();
        body->SetMass(mass);
        // The cart has one wheel in its middle and would tip over if it could turn.
        body->SetFrozenRotation(true);
        const Ref<WheelCollider> wheel = Make("Wheel", cart)->Add<WheelCollider>();
        wheel->Object()->SetLocalPosition({});
        wheel->brakeTorque = 100 * mass;
        Run(0.5);
        EXPECT_NEAR(cart->Position().z, 0, 0.01f);
        wheel->brakeTorque = 0;
        // Torque divided by radius is the force, 5 times the mass here. The mass cancels out, so
        // both carts reach 5 m/s after a second.
        wheel->motorTorque = 2 * mass;
        Run(1);
        EXPECT_NEAR(body->Velocity().z, 5, 0.5f);  // 2 / 0.4 m/s²
        EXPECT_TRUE(wheel->IsGrounded());
    }
}

TEST_F(PhysicsTests, NoStepOfAShotSkipsAWall) {
    MakeBox("Wall", {0, 1, 50});
    for (int shot = 0; shot < 300; shot++) {
        // The starts shift by 0.0023 m up to 0.69, nearly a whole step of 0.7, so the wall's near
        // side at 49.5 falls on all parts of a step.
        const float step = 0.7f, from = float(shot) * 0.0023f;
        bool ray = false, sphere = false;
        for (float z = 45 + from; z < 52; z += step) {
            // A ray that starts in the wall doesn't count it, so the hit has to come from the very
            // step that crosses the near side. Steps that left a tiny gap between them would lose
            // it.
            ray |= Physics::Ray({0.3f, 1.2f, z}, Vector3::Forward, step).has_value();
            sphere |= Physics::SphereCast({0.3f, 1.2f, z}, 0.05f, Vector3::Forward, step).has_value();
        }
        ASSERT_TRUE(ray && sphere) << from;
    }
}

TEST_F(PhysicsTests, ThrownThingsSpinFromTheFirstPushOn) {
    const Ref<Rigidbody> body = MakeBox("Axe", {0, 5, 0})->Object()->Add<Rigidbody>();
    // Given before any frame has run, when the body has just been added, and yet it must not be
    // lost.
    body->AddTorque({0, 5, 0}, ForceMode::Impulse);
    RunFrames(1);
    EXPECT_GT(body->AngularVelocity().y, 10);
}

TEST_F(PhysicsTests, WhatIsSwitchedOffHearsNothingMore) {
    const auto zone = MakeBox("Pickup", {0, 1, 0});
    zone->SetTrigger(true);
    const Ref<Pickup> pickup = zone->Object()->Add<Pickup>();
    // Both stand within the zone, which goes from -0.5 to 0.5, so both entries fall into the same
    // step. The first switches the pickup off, and the second must then no longer reach it.
    for (const float x : {-0.3f, 0.3f})
        MakeBox("Player", {x, 1, 0}, Vector3::One * 0.2f)->Object()->Add<Rigidbody>()->SetKinematic(true);
    Run(0.1);
    EXPECT_EQ(pickup->times, 1);
}
