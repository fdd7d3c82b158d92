/*
 * Checks what becomes of bodies, joints and notices when scene objects are moved, resized,
 * switched off, handed to another parent or destroyed. The tests build boxes and trigger zones,
 * let frames pass and compare positions, or the list of strings that a listening component has
 * gathered. Several look at moments where the physics library could keep something outdated, such
 * as a shape, a joint or a pair. The last one does random things to a changing set of objects,
 * also from inside notices, and compares each active body with one built afresh.
 */
#include "Engine/Physics/CharacterController.h"
#include "Engine/Physics/Joint.h"
#include "Engine/Physics/MeshCollider.h"
#include "Engine/Physics/PhysicsNotices.h"
#include "Engine/Physics/World/PhysicsWorld.h"
#include "Tests/World.h"

namespace {
    // Writes down notices as short strings in the order in which they come, so that a test can
    // compare a whole sequence. Stays come again in each step and are therefore just counted.
    class Ears : public Component, public TriggerNotices, public ContactNotices {
    public:
        std::vector<std::string> heard;
        int stays = 0;
        bool fails = false;
        void OnTriggerEntered(const Ref<Collider>& other) override {
            heard.push_back("in " + other->Object()->Name());
            // Thrown after the entry is written, so the failure hides nothing that was heard.
            if (fails) throw BadValue("on purpose");
        }
        void OnTriggerStays(const Ref<Collider>&) override { stays++; }
        void OnTriggerLeft(const Ref<Collider>& other) override {
            // What has left may no longer exist, and the name is read only if it does.
            heard.push_back("out " + (other ? other->Object()->Name() : "nobody"));
        }
        void OnContactBegun(const Ref<Collider>& other, const Vector3&, const Vector3&) override {
            heard.push_back("hit " + other->Object()->Name());
        }
        void OnContactEnded(const Ref<Collider>&) override { heard.push_back("off"); }

    private:
        DESCRIBE(Ears, (Component), ())
    };
    using Heard = std::vector<std::string>;

    struct BodyTests : World {
        static Ref<BoxCollider> MakeBox(const std::string& name, const Vector3& place,
            const Vector3& size = Vector3::One, Ref<SceneObject> parent = {}) {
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
    // From 10 m to 0 in one second means a gravity of 20 m/s², since half of 20 times 1² is 10.
    EXPECT_NEAR(ball->Object()->Position().y, 0, 0.5f);
}

TEST_F(BodyTests, WhatRestsOnSomethingFallsWhenThatIsGone) {
    const auto shelf = MakeBox("Shelf", {0, 5, 0}, {2, 1, 2});
    const auto crate = MakeBox("Crate", {0, 6, 0});
    crate->Object()->Add<Rigidbody>();
    // Long enough for the crate to settle and for the library to put it to sleep. A sleeping body
    // isn't moved until something wakes it, so taking the shelf away has to do that.
    Run(6);
    EXPECT_NEAR(crate->Object()->Position().y, 6, 0.05f);
    shelf->Object()->Destroy();
    Run(0.5);
    EXPECT_LT(crate->Object()->Position().y, 5);
}

TEST_F(BodyTests, JointsOutliveChangesOfTheirBodies) {
    const auto upper = MakeBox("Upper", {0, 5, 0});
    // A child in the scene, yet with a body of its own, so the joint and not the parent holds it
    // in place.
    const auto lower = MakeBox("Lower", {0, 3.9f, 0}, Vector3::One, upper->Object());
    const Ref<Rigidbody> top = upper->Object()->Add<Rigidbody>(), hanging = lower->Object()->Add<Rigidbody>();
    top->SetKinematic(true);
    const Ref<BallJoint> joint = lower->Object()->Add<BallJoint>();
    joint->connectedBody = top;
    // In the gap between the boxes: 3.9 + 0.55 and 5 - 0.55 both give 4.45, so both bodies see the
    // joint at the same height.
    joint->anchor = {0, 0.55f, 0};
    Run(0.5);
    // Changing the kind and the mass of a body must not lose its joint. Without it the lower box
    // would fall for a whole second further down.
    hanging->SetKinematic(true);
    hanging->SetMass(3);
    Run(0.2);
    hanging->SetKinematic(false);
    Run(1);
    EXPECT_NEAR(Vector3::Distance(lower->Object()->Position(), {0, 3.9f, 0}), 0, 0.1f);
    top->SetKinematic(false);  // both fall together
    Run(0.5);
    EXPECT_NEAR(upper->Object()->Position().y - lower->Object()->Position().y, 1.1f, 0.1f);
    // Takes the lower box along, as it is a child. Both bodies leave the world and come back, and
    // the joint must come back with them.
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
    // Lies exactly in the solid box, so the two would report each other if they weren't parts of
    // one body.
    MakeBox("Cross", {}, Vector3::One, root)->SetTrigger(true);
    Run(0.1);
    EXPECT_TRUE(ears->heard.empty());

    const auto wall = MakeBox("Wall", {5, 0, 0});
    // The wall begins at x 4.5, so half of the root's boxes lies in it, and the crossing is told
    // by the trigger among them.
    root->SetPosition({4.5f, 0, 0});  // its solid part touches nobody as contact: both move by hand alone
    Run(0.1);
    EXPECT_TRUE(std::ranges::count(ears->heard, "in Wall"));
    wall->Object()->SetParent(root);  // now it is a part of the body itself
    ears->heard.clear();
    const int stays = ears->stays;
    Run(0.1);
    // Five frames would bring about five more stays if the pair lived on; one is allowed for the
    // step in which it is let go.
    EXPECT_LE(ears->stays, stays + 1);
}

TEST_F(BodyTests, NoticesComeForAllPairsWithATrigger) {
    const auto zone = MakeZone({});
    const Ref<Ears> ears = zone->Object()->Add<Ears>();
    MakeBox("Still", {0.5f, 0, 0});
    MakeZone({0, 0.5f, 0})->Object()->SetName("Other");
    // A character has no rigid body here, yet counts for triggers like the rest.
    Make("Walker")->Add<CharacterController>();
    MakeBox("Beside", {0, 0, 1});                         // only lies against it
    Make("Land")->Add<MeshCollider>()->SetPath("crate");  // triangles have no inside
    Run(0.02);
    // The order of pairs within a step is not part of the promise, so it is taken out of the
    // comparison.
    std::ranges::sort(ears->heard);
    EXPECT_EQ(ears->heard, (Heard{"in Other", "in Still", "in Walker"}));
    // Each of the three stays is told in the same step as its entry.
    EXPECT_EQ(ears->stays, 3);
}

TEST_F(BodyTests, OneFailingListenerDoesNotSilenceTheNext) {
    const auto zone = MakeZone({});
    // Added first, on the same object, so its exception comes before the second listener has had
    // its turn.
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
    // Growing must not look like leaving and entering again, so no new entry may appear in the
    // list.
    zone->SetSize({2, 2, 2});
    Run(0.1);
    EXPECT_EQ(ears->heard, (Heard{"in Still"}));
    // The zone is now 2 times 0.1, so 0.2 m wide, and around x -0.5 it ends at -0.4. The other box
    // begins at 0, so this time it has really left.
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
        // At 120 m/s a step of 0.02 s covers 2.4 m, while the wall is 0.1 m thick. Looking just at
        // the places after each step would miss it.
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
    // The ram advances 0.04 m a frame, 2 m/s, and ends at z 1.96. The crate's near side is at 1,
    // so it is met on the way and pushed along.
    for (int i = 0; i < 50; i++) {
        body->MovePosition({0, 0, 0.04f * float(i)});
        RunFrames(1);
    }
    // Two cubes of 1 m can't have their middles closer than 1 m; 2 cm are left for the solver.
    EXPECT_GT(crate->Object()->Position().z, ram->Object()->Position().z + 0.98f);
}

TEST_F(BodyTests, TheSameStepsGiveTheSameResult) {
    const auto play = [] {
        std::vector<Ref<SceneObject>> crates;
        const auto floor = MakeBox("Floor", {0, -0.5f, 0}, {50, 1, 50});
        // A crooked pile that topples: with so many contacts, the smallest difference in order or
        // state would grow until it shows.
        for (int i = 0; i < 40; i++) {
            crates.push_back(
                MakeBox("Crate", {0.3f * float(i % 3), 1 + 1.1f * float(i), 0.2f * float(i % 5)})->Object());
            crates.back()->Add<Rigidbody>();
        }
        Run(4);
        std::vector<Vector3> places;
        for (const auto& crate : crates) {
            places.push_back(crate->Position());
            crate->DestroyNow();
        }
        // The second run must start from an empty world, and the frames after this let the physics
        // take note of it.
        floor->Object()->DestroyNow();
        Run(0.1);
        return places;
    };
    const auto first = play(), second = play();
    // Compared bit by bit, as any tolerance would let small differences pass.
    for (size_t i = 0; i < first.size(); i++) EXPECT_EQ(std::memcmp(&first[i], &second[i], sizeof(Vector3)), 0) << i;
}

TEST_F(BodyTests, APartWithABodyOfItsOwnLeavesNothingBehind) {
    MakeBox("Floor", {0, -0.5f, 0}, {50, 1, 50});
    const auto car = MakeBox("Car", {0, 1, 0})->Object(), wheel = Make("Wheel", car);
    car->Add<Rigidbody>();
    // Without a body of its own the wheel is part of the car's body and sticks out below it.
    wheel->SetLocalPosition({0, -1, 0});
    wheel->Add<SphereCollider>();
    RunFrames(1);
    // Now the wheel leaves the car's shape for a body of its own, and is destroyed a frame later.
    // If its sphere stayed behind in the car, the car would come to rest higher than half its own
    // height.
    wheel->Add<Rigidbody>();
    RunFrames(1);
    wheel->DestroyNow();
    Run(1);
    EXPECT_NEAR(car->Position().y, 0.5f, 0.03f);
}

TEST_F(BodyTests, APartThatIsMovedIsMetWhereItIs) {
    MakeBox("Floor", {0, -0.5f, 0}, {50, 1, 50});
    const auto car = MakeBox("Car", {0, 0.5f, 0})->Object();
    const auto leg = MakeBox("Leg", {0, 0.5f, 0}, {0.5f, 1, 0.5f}, car)->Object();
    car->Add<Rigidbody>()->SetFrozenRotation(true);
    RunFrames(1);
    car->SetPosition({0, 2, 0});
    // The leg reaches half a metre below its middle, which is 1 m below the car's, so the car must
    // stand at 1.5. With the former shape it would sink to 0.5.
    leg->SetLocalPosition({0, -1, 0});
    Run(1);
    EXPECT_NEAR(car->Position().y, 1.5f, 0.05f);
}

// Whoever was told that something began is told that it ended, and can read what it was.
TEST_F(BodyTests, WhateverLeavesCanBeRead) {
    const auto zone = MakeZone({});
    const Ref<Ears> ears = zone->Object()->Add<Ears>();
    const auto add = [&](const std::string& name) {
        const auto visitor = MakeBox(name, {0.5f, 0, 0});
        Run(0.02);
        return visitor;
    };
    add("destroyed")->Object()->Destroy();
    // Destroy takes effect with a frame, unlike the two ways of switching off below.
    RunFrames(1);
    add("off")->Object()->SetActive(false);
    // No frame runs between this and the comparison, so the end has to be told within the call
    // itself.
    add("disabled")->SetEnabled(false);
    EXPECT_EQ(
        ears->heard, (Heard{"in destroyed", "out destroyed", "in off", "out off", "in disabled", "out disabled"}));

    const Ref<Ears> other = add("listening")->Object()->Add<Ears>();
    ears->heard.clear();
    zone->Object()->SetActive(false);
    Run(0.1);
    // Whoever is switched off hears nothing, not even the end of what was inside; the other side
    // is told instead.
    EXPECT_EQ(ears->heard, Heard());
    EXPECT_EQ(other->heard, (Heard{"out Zone"}));
    zone->Object()->SetActive(true);
    Run(0.1);
    // Coming back counts as a new entry, although nobody has moved.
    EXPECT_EQ(ears->heard, (Heard{"in listening"}));
}

TEST_F(BodyTests, WhatFliesKeepsItsSpeed) {
    const Ref<Rigidbody> body = MakeBox("Ball", {})->Object()->Add<Rigidbody>();
    body->SetGravity(false);
    body->SetVelocity({5, 0, 0});
    Run(4);
    // Holds for the last digits of a float, so there is no damping that eats up speed.
    EXPECT_FLOAT_EQ(body->Velocity().x, 5);
}

namespace {
    // Does something to the world whenever it is touched.
    class Meddler : public Component, public TriggerNotices, public ContactNotices {
    public:
        // Shared by all Meddlers and called without a check, so it must be set before the first
        // notice comes.
        static inline std::function<void()> deed;
        std::map<Ref<Collider>, int, ByTarget> inside;

    private:
        void OnTriggerEntered(const Ref<Collider>& other) override {
            // Counted before the deed, which may destroy or switch off this very object.
            inside[other]++;
            deed();
        }
        void OnTriggerLeft(const Ref<Collider>& other) override {
            EXPECT_TRUE(other);
            // The count before it is lowered must be at least 1, so a leaving without an entry
            // fails.
            EXPECT_GE(inside[other]--, 1);
            deed();
        }
        void OnContactBegun(const Ref<Collider>&, const Vector3&, const Vector3&) override { deed(); }
        void OnDeactivated() override {
            // A switched-off object isn't told who leaves, so its counts would be stale when it
            // comes back. If just the component is disabled they stay.
            if (!Object()->IsActive()) inside.clear();
        }

        DESCRIBE(Meddler, (Component), ())
    };
}

// Whatever is done to bodies and their parts, also in the middle
// of a notice: each body is what it would be if it were made anew.
TEST_F(BodyTests, BodiesAreMadeOfWhatTheyHave) {
    // A fixed seed makes a failure come again in the same frame.
    Random::Seed(5);
    std::vector<Ref<SceneObject>> objects;
    const auto any = [&] {
        // Can give null also when the list isn't empty: what was destroyed stays in it until the
        // end of the frame.
        return objects.empty() ? nullptr : objects[size_t(Random::Between(0, int(objects.size())))];
    };
    const auto place = [] {
        return Vector3{Random::Between(-2.f, 2.f), Random::Between(-2.f, 2.f), Random::Between(-2.f, 2.f)};
    };
    const auto add = [&](const Ref<SceneObject>& object) {
        object->SetLocalPosition(place());
        object->Add<Meddler>();
        if (Random::Between(0, 2)) object->Add<BoxCollider>();
        else object->Add<SphereCollider>();
        objects.push_back(object);
    };
    const auto meddle = [&] {
        const Ref<SceneObject> one = any(), other = any();
        const int deed = Random::Between(0, 14);
        // An empty choice leads to a new part at the top of the scene, whatever the deed; deed 0
        // hangs the new part below the chosen one.
        if (!one || !other || (deed == 0 && objects.size() < 12)) return add(Make("Part", deed ? nullptr : one));
        const Ref<Rigidbody> body = one->Get<Rigidbody>();
        const Ref<Collider> collider = one->Get<Collider>();
        if (deed == 1) one->GetOrAdd<Rigidbody>()->SetKinematic(Random::Between(0, 2));
        if (deed == 2 && body) body->DestroyNow();
        if (deed == 3 && body) body->SetEnabled(!body->IsEnabled());
        if (deed == 4 && collider) collider->SetEnabled(!collider->IsEnabled());
        if (deed == 5 && collider) collider->SetTrigger(!collider->IsTrigger());
        if (deed == 6 && collider) collider->Destroy();
        // Nothing may become a child of itself or of something below it, or the tree would turn
        // into a ring.
        if (deed == 7 && one != other && !other->IsBelow(*one)) one->SetParent(other);
        if (deed == 8) one->SetParent({});
        if (deed == 9) one->SetActive(!one->OwnActive());
        if (deed == 10) one->SetLocalPosition(place());
        if (deed == 11) one->SetLocalScale(Vector3::One * Random::Between(0.5f, 1.5f));
        if (deed == 12 && objects.size() < 12) objects.push_back(Copy(one, other));
        if (deed == 13) one->DestroyNow();
    };
    int depth = 0;
    Meddler::deed = [&] {
        // A deed can set off notices that lead back here. Deeds nest at most three deep, and then
        // on a coin toss, so the recursion ends.
        if (depth++ < 3 && Random::Between(0, 2)) meddle();
        depth--;
    };

    const auto sizeOf = [](const Ref<Rigidbody>& body) {
        // Brings the bodies up to date with the scene first. The bounds are then taken without
        // place or turn, so two measurements differ only if the shape does.
        PhysicsWorld::Instance().Follow();
        btVector3 lowest, highest;
        body->TheBody().Library()->getCollisionShape()->getAabb(btTransform::getIdentity(), lowest, highest);
        return FromLibrary(highest - lowest);
    };
    for (int frame = 0; frame < 3000; frame++) {
        meddle();
        Frame::Run(0.02);
        std::erase(objects, nullptr);
        for (const Ref<SceneObject>& object : objects) {
            // What falls or flies off is put back to its parent's origin, or the parts would soon
            // be too far apart to touch.
            if (object->Position().Length() > 20) object->SetLocalPosition({});
            if (const Ref<Collider> collider = object->Get<Collider>(); collider && collider->IsActive())
                ASSERT_EQ(collider->Solids()[0]->body, collider->Body()) << frame;
            const Ref<Rigidbody> body = object->Get<Rigidbody>();
            if (!body || !body->IsActive()) continue;
            const Vector3 size = sizeOf(body);
            // Makes the next measurement build the shape from scratch. The size above has to be
            // taken before this, as it shows what all the small changes have led to.
            body->TheBody().Outdate();
            ASSERT_LT(Vector3::Distance(sizeOf(body), size), 0.01f) << frame;
        }
    }
    // The deed refers to variables of this test, and objects that are cleared away later may still
    // give notices.
    Meddler::deed = [] {};
    EXPECT_EQ(TakeErrors(), std::vector<std::string>());
}
