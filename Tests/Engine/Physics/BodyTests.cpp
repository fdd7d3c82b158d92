#include "Engine/Physics/CharacterController.h"
#include "Engine/Physics/Joint.h"
#include "Engine/Physics/PhysicsNotices.h"
#include "Tests/World.h"

namespace {
    class Ears : public Component, public TriggerNotices, public ContactNotices {
    public:
        std::vector<std::string> heard;
        int stays = 0;
        bool fails = false;
        void OnTriggerEntered(const Ref<Collider>& other) override {
            heard.push_back("in " + other->Object()->Name());
            if (fails) throw BadValue("on purpose");
        }
        void OnTriggerStays(const Ref<Collider>&) override { stays++; }
        void OnTriggerLeft(const Ref<Collider>& other) override { heard.push_back("out " + (other ? other->Object()->Name() : "nobody")); }
        void OnContactBegun(const Ref<Collider>& other, const Vector3&, const Vector3&) override { heard.push_back("hit " + other->Object()->Name()); }
        void OnContactEnded(const Ref<Collider>&) override { heard.push_back("off"); }

    private:
        DESCRIBE(Ears, (Component), ())
    };
    using Heard = std::vector<std::string>;

    struct BodyTests : World {
        static Ref<BoxCollider> MakeBox(const std::string& name, const Vector3& place, const Vector3& size = Vector3::One, Ref<SceneObject> parent = {}) {
            const auto object = Make(name, parent);
            object->SetPosition(place);
            const Ref<BoxCollider> box = object->Add<BoxCollider>();
            box->SetSize(size);
            return box;
        }
        static Ref<BoxCollider> MakeZone(const Vector3& place, const Vector3& size = Vector3::One) {
            const Ref<BoxCollider> zone = MakeBox("Zone", place, size);
            zone->SetTrigger(true);
            return zone;
        }
    };
}

TEST_F(BodyTests, ABodyOfTriggersAloneFliesAndFalls) {
    const auto ball = MakeZone({0, 10, 0});
    const Ref<Rigidbody> body = ball->Object()->Add<Rigidbody>();
    body->SetVelocity({3, 0, 0});
    Run(1);
    EXPECT_NEAR(ball->Object()->Position().x, 3, 0.2f);
    EXPECT_NEAR(ball->Object()->Position().y, 0, 0.5f);
}

TEST_F(BodyTests, WhatRestsOnSomethingFallsWhenThatIsGone) {
    const auto shelf = MakeBox("Shelf", {0, 5, 0}, {2, 1, 2});
    const auto crate = MakeBox("Crate", {0, 6, 0});
    crate->Object()->Add<Rigidbody>();
    Run(6);
    EXPECT_NEAR(crate->Object()->Position().y, 6, 0.05f);
    shelf->Object()->Destroy();
    Run(0.5);
    EXPECT_LT(crate->Object()->Position().y, 5);
}

TEST_F(BodyTests, JointsOutliveChangesOfTheirBodies) {
    const auto upper = MakeBox("Upper", {0, 5, 0}), lower = MakeBox("Lower", {0, 3.9f, 0}, Vector3::One, upper->Object());
    const Ref<Rigidbody> top = upper->Object()->Add<Rigidbody>(), hanging = lower->Object()->Add<Rigidbody>();
    top->SetKinematic(true);
    const Ref<BallJoint> joint = lower->Object()->Add<BallJoint>();
    joint->connectedBody = top;
    joint->anchor = {0, 0.55f, 0};
    Run(0.5);
    hanging->SetKinematic(true);
    hanging->SetMass(3);
    Run(0.2);
    hanging->SetKinematic(false);
    Run(1);
    EXPECT_NEAR(Vector3::Distance(lower->Object()->Position(), {0, 3.9f, 0}), 0, 0.1f);
    top->SetKinematic(false);  // both fall together
    Run(0.5);
    EXPECT_NEAR(upper->Object()->Position().y - lower->Object()->Position().y, 1.1f, 0.1f);
    upper->Object()->SetActive(false);
    Run(0.1);
    upper->Object()->SetActive(true);
    Run(0.1);
    EXPECT_NEAR(Vector3::Distance(upper->Object()->Position(), lower->Object()->Position()), 1.1f, 0.1f);
}

TEST_F(BodyTests, CollidersOfOneBodyNeverReportEachOther) {
    const auto root = Make("Preview");
    const Ref<Ears> ears = root->Add<Ears>();
    root->Add<Rigidbody>()->SetKinematic(true);
    MakeBox("Solid", {}, Vector3::One, root);
    MakeBox("Cross", {}, Vector3::One, root)->SetTrigger(true);
    Run(0.1);
    EXPECT_TRUE(ears->heard.empty());

    const auto wall = MakeBox("Wall", {5, 0, 0});
    root->SetPosition({4.5f, 0, 0});  // its solid part touches nobody as contact: both move by hand alone
    Run(0.1);
    EXPECT_TRUE(std::ranges::count(ears->heard, "in Wall"));
    wall->Object()->SetParent(root);  // now it is a part of the body itself
    ears->heard.clear();
    const int stays = ears->stays;
    Run(0.1);
    EXPECT_LE(ears->stays, stays + 1);
}

TEST_F(BodyTests, NoticesComeForAllPairsWithATrigger) {
    const auto zone = MakeZone({});
    const Ref<Ears> ears = zone->Object()->Add<Ears>();
    MakeBox("Still", {0.5f, 0, 0});
    MakeZone({0, 0.5f, 0})->Object()->SetName("Other");
    Make("Walker")->Add<CharacterController>();
    MakeBox("Beside", {0, 0, 1});  // only lies against it
    Run(0.02);
    std::ranges::sort(ears->heard);
    EXPECT_EQ(ears->heard, (Heard{"in Other", "in Still", "in Walker"}));
    EXPECT_EQ(ears->stays, 3);
}

TEST_F(BodyTests, OneFailingListenerDoesNotSilenceTheNext) {
    const auto zone = MakeZone({});
    zone->Object()->Add<Ears>()->fails = true;
    const Ref<Ears> second = zone->Object()->Add<Ears>();
    MakeBox("Still", {});
    Run(0.02);
    EXPECT_EQ(second->heard, (Heard{"in Still"}));
    EXPECT_EQ(TakeErrors().size(), 1u);
}

TEST_F(BodyTests, AColliderThatChangesItsSizeStaysWhereItWas) {
    const auto zone = MakeZone({});
    const Ref<Ears> ears = zone->Object()->Add<Ears>();
    MakeBox("Still", {0.5f, 0, 0});
    Run(0.1);
    zone->SetSize({2, 2, 2});
    Run(0.1);
    EXPECT_EQ(ears->heard, (Heard{"in Still"}));
    zone->Object()->SetLocalScale({0.1f, 0.1f, 0.1f});
    zone->Object()->SetPosition({-0.5f, 0, 0});
    Run(0.1);
    EXPECT_EQ(ears->heard, (Heard{"in Still", "out Still"}));
}

TEST_F(BodyTests, QuickBodiesStopAtThinWallsUnlessTheyPassThrough) {
    MakeBox("Wall", {0, 0, 0}, {4, 4, 0.1f});
    for (const bool passes : {false, true}) {
        const auto ball = MakeBox("Ball", {0, 0, -10}, {0.1f, 0.1f, 0.1f});
        const Ref<Rigidbody> body = ball->Object()->Add<Rigidbody>();
        body->SetGravity(false);
        body->SetPassesThrough(passes);
        body->SetVelocity({0, 0, 120});
        Run(0.3);
        EXPECT_EQ(ball->Object()->Position().z > 0, passes);
        ball->Object()->DestroyNow();
    }
}

TEST_F(BodyTests, KinematicBodiesPushWhatIsInTheWay) {
    MakeBox("Floor", {0, -1, 0}, {50, 1, 50});
    const auto ram = MakeBox("Ram", {}), crate = MakeBox("Crate", {0, 0, 1.5f});
    const Ref<Rigidbody> body = ram->Object()->Add<Rigidbody>();
    body->SetKinematic(true);
    crate->Object()->Add<Rigidbody>();
    for (int i = 0; i < 50; i++) {
        body->MovePosition({0, 0, 0.04f * float(i)});
        RunFrames(1);
    }
    EXPECT_GT(crate->Object()->Position().z, ram->Object()->Position().z + 0.98f);
}

TEST_F(BodyTests, TheSameStepsGiveTheSameResult) {
    const auto play = [] {
        std::vector<Ref<SceneObject>> crates;
        const auto floor = MakeBox("Floor", {0, -0.5f, 0}, {50, 1, 50});
        for (int i = 0; i < 40; i++) {
            crates.push_back(MakeBox("Crate", {0.3f * float(i % 3), 1 + 1.1f * float(i), 0.2f * float(i % 5)})->Object());
            crates.back()->Add<Rigidbody>();
        }
        Run(4);
        std::vector<Vector3> places;
        for (const auto& crate : crates) {
            places.push_back(crate->Position());
            crate->DestroyNow();
        }
        floor->Object()->DestroyNow();
        Run(0.1);
        return places;
    };
    const auto first = play(), second = play();
    for (size_t i = 0; i < first.size(); i++) EXPECT_EQ(std::memcmp(&first[i], &second[i], sizeof(Vector3)), 0) << i;
}
