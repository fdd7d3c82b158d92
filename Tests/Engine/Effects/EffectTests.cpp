/*
 * Plays effects from their files and checks how much they send out, how long they are seen and
 * heard, and which faces they give to be drawn. Some tests advance an EffectRun by hand in chosen
 * steps; the others start effects through a Particles component or Effects::Play and let the World
 * fixture run the time.
 */
#include "Engine/Content/Resources.h"
#include "Engine/Effects/EffectTiles.h"
#include "Engine/Effects/Effects.h"
#include "Engine/Effects/Marks.h"
#include "Engine/Effects/Particles.h"
#include "Engine/Sound/AudioListener.h"
#include "Tests/World.h"

struct EffectTests : World {
    static std::vector<std::string> Names() {
        std::vector<std::string> names = Resources::All("Effects", ".xml");
        std::erase(names, "Effects/tiles");
        return names;
    }
};

// The first line of each file says how much is alive at worst; whoever changes an effect sees here what it costs now.
TEST_F(EffectTests, SendOutAsMuchAsTheirFilesSay) {
    // Without this, a folder that isn't found would leave the loop empty and the test would pass.
    ASSERT_GT(Names().size(), 50u);
    for (const std::string& name : Names()) {
        const EffectFile* file = EffectFile::Find(name);
        ASSERT_TRUE(file) << name;
        EffectRun run(*file, 7);
        size_t most = 0;
        // A loop is watched for three of its lengths, but for 12 seconds at least: one of 2 s runs
        // for 12, one of 5 s for 15. Others get 3 s beyond their length.
        for (float time = 0; time < (file->loop ? std::max(file->length * 3, 12.f) : file->length + 3);
             time += 1 / 60.f) {
            run.Advance(1 / 60.f, {});
            most = std::max(most, run.Alive());
        }
        // The number is read from the sixth character of the file on, so what stands before it
        // must stay five characters long; atoi gives 0 where no number follows.
        const int told = atoi(Resources::ReadFile(Resources::Find(name, ".xml")).c_str() + 5);
        // A quarter more or less is allowed, but the margin is at least 3: a file that says 8 may
        // have 5 to 11, one that says 100 may have 75 to 125.
        EXPECT_NEAR(double(most), told, std::max(3.0, told * 0.25)) << name;
        if (!file->loop && file->emitters.size() && name.find("impact") == std::string::npos)
            EXPECT_LE(run.Alive(), most) << name;
    }
}

TEST_F(EffectTests, ComeAndGoWithTheirObject) {
    const auto fire = Make("Fire");
    // Off while it is set up, so that switching it on is what starts the flames; nothing in this
    // test calls Play.
    fire->SetActive(false);
    const Ref<Particles> flames = fire->Add<Particles>();
    flames->SetEffect("fire");
    fire->SetActive(true);
    Run(1);
    EXPECT_TRUE(flames->IsPlaying());
    EXPECT_GT(flames->Count(), 3);

    flames->Stop();
    EXPECT_FALSE(flames->IsPlaying());
    Run(10);
    EXPECT_EQ(flames->Count(), 0);

    // Even after Stop, switching the object off and on starts them again.
    fire->SetActive(false);
    fire->SetActive(true);
    Run(0.5);
    EXPECT_TRUE(flames->IsPlaying());
}

TEST_F(EffectTests, AFireIsHeardAsLongAsItBurns) {
    Make("Ears")->Add<AudioListener>();
    const auto fire = Make("Fire");
    const Ref<Particles> flames = fire->Add<Particles>();
    flames->SetEffect("fire");
    flames->Play();
    Run(20);
    EXPECT_TRUE(IsHeard("things/fire"));
    flames->Stop();
    Run(1);
    EXPECT_FALSE(IsHeard("things/fire"));

    flames->Restart();
    Run(0.5);
    fire->DestroyNow();
    Run(1);
    EXPECT_FALSE(IsHeard("things/fire"));

    Effects::Play("trail-rocket", {});
    Run(7);
    EXPECT_TRUE(IsHeard("weapons/rocket/fly"));
    Run(2);
    EXPECT_FALSE(IsHeard("weapons/rocket/fly"));
}

TEST_F(EffectTests, StandStillWithTheGame) {
    Effects::Play("explosion-small", {});
    Run(0.1);
    const int alive = Effects::Count();
    Time::SetScale(0);
    Run(5);
    EXPECT_EQ(Effects::Count(), alive);
}

TEST_F(EffectTests, FacesLookAtWhoeverLooks) {
    Effects::Play("explosion-small", {});
    Run(0.1);
    const auto& faces = EffectStage::Paint({.eye = {0, 1, -5}});
    EXPECT_GT(faces.solid.size(), 10u);
    EXPECT_GT(faces.added.size(), 0u);
    for (const EffectFace& face : faces.solid) EXPECT_TRUE(EffectTiles::IsKnown(*face.tile)) << *face.tile;
}

// Whoever is shot at looks along the way of the round, which ends in him.
TEST_F(EffectTests, ARoundThatPassesTheEyeIsThinAllAlong) {
    EffectRun run(*EffectFile::Find("Effects/tracer"), 7);
    // The way runs from 10 units on one side of the origin to 10 on the other and passes it at a
    // distance of 0.025.
    run.place.position = {0, 0, 10};
    run.target = {0.05f, 0, -10};
    run.hasTarget = true;
    run.Advance(0.05f, {});
    std::vector<EffectFace> faces;
    AddEffectFaces(run, {}, faces);
    ASSERT_FALSE(faces.empty());
    for (const EffectFace& face : faces)
        for (float share = 0; share <= 1; share += 0.05f) {
            const Vector3 left = Vector3::Lerp(face.corners[0], face.corners[3], share);
            const Vector3 right = Vector3::Lerp(face.corners[1], face.corners[2], share);
            // The width may be 3% of the distance from the origin: 0.3 at 10 units, 0.03 at 1.
            EXPECT_LT(Vector3::Distance(left, right), 0.03f * ((left + right) / 2).Length()) << share;
        }
}

TEST_F(EffectTests, LoopsBeginEachRoundAtAnyFrameRate) {
    const EffectFile* file = EffectFile::Find("Effects/beam");
    ASSERT_TRUE(file && file->loop && !file->lines.empty());
    for (const float step : {0.0171f, 1 / 61.f, 1 / 60.f}) {
        EffectRun run(*file, 7);
        int seen = 0;
        for (int i = 0; i < 180; i++) {
            run.Advance(step, {});
            seen += run.Alive() > 0;
        }
        // At most 9 of the 180 frames, about three seconds, may show nothing.
        EXPECT_GT(seen, 170) << step;
    }
}

TEST_F(EffectTests, WhatWasCrowdedOutCanPlayAgain) {
    const Ref<Particles> flames = Make("Fire")->Add<Particles>();
    flames->SetEffect("fire");
    flames->Play();
    Run(1);
    Effects::Clear();
    EXPECT_FALSE(flames->IsPlaying());
    flames->Play();
    Run(1);
    EXPECT_GT(flames->Count(), 0);
}

TEST_F(EffectTests, MarksGoWithWhatTheyWereOn) {
    Effects::Play("impact-wood", {{0, 1, 0.5f}});
    Effects::Play("impact-wood", {{3, 1, 0.5f}});
    Run(2);
    EXPECT_EQ(Effects::Count(), 2);
    // Only the first mark lies in these bounds; the second is 3 units to the side.
    Marks::Wipe(Bounds::Around({0, 1, 0}, Vector3::One));
    EXPECT_EQ(Effects::Count(), 1);
}
