/*
 * Listens to what bodies, a falling crate and a door sound like, by looking at the names in
 * Sounds::Now. Each check lets time pass afterwards, because a sound that still plays would be
 * taken for the next one's.
 */
#include "BodySounds.h"

#include "Clatter.h"
#include "Engine/Drawing/Surroundings.h"
#include "Engine/Physics/MeshCollider.h"
#include "Engine/Sound/AudioListener.h"
#include "Tests/World.h"

struct BodySoundsTests : World {
    // What still sounds gets a second to end before the world goes.
    ~BodySoundsTests() override { Run(1); }

    Ref<AudioListener> ears = Make("Ears")->Add<AudioListener>();

    // What is heard of a body that steps here, or does something else.
    std::string Step(const Vector3& feet, void (BodySounds::*does)() = &BodySounds::Step) {
        ears->Object()->SetPosition(feet);
        const Ref<SceneObject> figure = Make("Figure");
        figure->SetPosition(feet);
        (*figure->Add<BodySounds>().*does)();
        // The figure goes before a frame has run, so just the one sound asked for is heard, and it
        // must outlast its body.
        figure->DestroyNow();
        RunFrames(1);
        const std::string heard = Sounds::Now().empty() ? "" : Sounds::Now()[0].sound->name;
        Run(1);
        return heard;
    }
};

TEST_F(BodySoundsTests, GroundsSoundDifferent) {
    const Ref<SceneObject> map = Make("Map");
    map->Add<Model>()->SetPath("harbor");
    map->Add<Surroundings>()->map = "harbor";
    map->Add<MeshCollider>();
    // The raft floats high above the map, so that the place at height 80 can only meet its wood.
    Copy("Playground/Raft", Vector3(0, 80, 0));
    struct {
        Vector3 feet;
        const char* sound;
    } const cases[] = {
        {{14.5f, 2, 49.5f}, "stone"},
        {{14.5f, 12, -34.5f}, "grass"},
        {{1, 10.7f, -8}, "path"},
        {{0, 80, 0}, "wood"},
        {{0, 0.2f, 90}, "water"},
    };
    for (const auto& [feet, sound] : cases) EXPECT_EQ(Step(feet), std::string("body/step/") + sound);
    // Landing has a sound of its own on grass, but in water stepping, landing and falling sound
    // alike.
    EXPECT_EQ(Step({14.5f, 12, -34.5f}, &BodySounds::Land), "body/land-soft");
    EXPECT_EQ(Step({0, 0.2f, 90}, &BodySounds::Land), "body/step/water");
    EXPECT_EQ(Step({0, 0.2f, 90}, &BodySounds::Fall), "body/step/water");  // who drowns
}

TEST_F(BodySoundsTests, WhatFallsIsHeard) {
    const Ref<SceneObject> floor = Make("Floor");
    floor->Add<BoxCollider>()->SetSize({10, 1, 10});
    Copy("Playground/Crate", Vector3(0, 3, 0));
    // The crate is still in the air after this, so silence is right. Later each frame is looked
    // at, since the knock may be short.
    Run(0.3);
    EXPECT_TRUE(Sounds::Now().empty());
    bool isHeard = false;
    for (int i = 0; i < 50; i++) {
        RunFrames(1);
        isHeard |= !Sounds::Now().empty();
    }
    EXPECT_TRUE(isHeard);
}

TEST_F(BodySoundsTests, ADoorIsHeardBothWays) {
    const Ref<SceneObject> door = Copy("Playground/SwingDoor");
    // Physics must not move the door, as its angle is set by hand.
    door->Get<Rigidbody>()->SetKinematic(true);
    const auto heardAfter = [&](float angle) {
        door->SetLocalRotation(Quaternion::Euler(0, angle, 0));
        RunFrames(2);
        const std::string heard = Sounds::Now().empty() ? "" : Sounds::Now()[0].sound->name;
        Run(2);
        return heard;
    };
    // The order counts, as each angle is judged by the one before: 4 is too little to open it, 20
    // after 40 is still open, and only 0 closes it.
    EXPECT_EQ(heardAfter(4), "");
    EXPECT_EQ(heardAfter(40), "things/door-open");
    EXPECT_EQ(heardAfter(20), "");
    EXPECT_EQ(heardAfter(0), "things/door-close");
}
