#include "Engine/Sound/AudioListener.h"
#include "Engine/Sound/AudioSource.h"
#include "Engine/Sound/Sounds.h"
#include "Tests/World.h"

struct SoundTests : World {
    ~SoundTests() override { Run(3); }  // what rings on ends here

    Ref<SceneObject> lamp = Make("Lamp"), player = Make("Player");
    Ref<AudioSource> source = lamp->Add<AudioSource>();
    Ref<AudioListener> ears = player->Add<AudioListener>();
    const Sound *shot = Sound::Find("weapons/rifle/shot"), *bell = Sound::Find("things/glider");

    // The name of what is heard best.
    static std::string Heard() {
        RunFrames(1);
        return Sounds::Now().empty() ? "" : Sounds::Now()[0].sound->name;
    }
};

TEST_F(SoundTests, AnotherClipStopsWhatPlays) {
    source->SetClip(shot);
    EXPECT_FALSE(source->IsPlaying());
    source->Play();
    RunFrames(5);
    source->SetClip(shot);
    EXPECT_TRUE(source->IsPlaying());
    EXPECT_NEAR(source->SamplePosition(), 4410, 200);
    source->SetClip(bell);
    EXPECT_FALSE(source->IsPlaying());
}

TEST_F(SoundTests, ASoundEndsAndALoopDoesNot) {
    source->SetClip(shot);
    source->Play();
    Run(shot->Length() * 1.2 + 0.1);
    EXPECT_FALSE(source->IsPlaying());
    EXPECT_EQ(Heard(), "");
    source->loop = true;
    source->Play();
    Run(shot->Length() * 3);
    EXPECT_TRUE(source->IsPlaying());
    source->SetEnabled(false);
    EXPECT_FALSE(source->IsPlaying());
}

TEST_F(SoundTests, DistanceMakesQuietAndChangesTheSound) {
    lamp->SetPosition({0, 0, 1});
    source->PlayOnce(shot);
    EXPECT_EQ(Heard(), "weapons/rifle/shot");
    const float close = Sounds::Now()[0].loudness;
    EXPECT_EQ(Sounds::Now()[0].toward, Vector3::Forward);
    lamp->SetPosition({20, 0, 0});
    RunFrames(1);
    EXPECT_LT(Sounds::Now()[0].loudness, close);
    EXPECT_EQ(Sounds::Now()[0].toward, Vector3::Right);
    source->Stop();

    Sounds::PlayAt(shot, {0, 0, 200});
    EXPECT_EQ(Heard(), "weapons/rifle/shot-far");
}

TEST_F(SoundTests, TheListenerEnabledLastHears) {
    const Ref<AudioListener> other = lamp->Add<AudioListener>();
    EXPECT_EQ(AudioListener::Hearing(), other);
    ears->SetEnabled(false);
    ears->SetEnabled(true);
    EXPECT_EQ(AudioListener::Hearing(), ears);
    ears->SetEnabled(false);
    other->SetEnabled(false);
    source->PlayOnce(shot);
    EXPECT_EQ(Heard(), "");
    Sounds::Play(Sound::Find("interface/press"));
    EXPECT_EQ(Heard(), "interface/press");
}

TEST_F(SoundTests, AMissingSoundIsSilence) {
    source->PlayOnce(nullptr);
    source->Play();
    Sounds::Play(Sound::Find("no/such"));
    EXPECT_EQ(Heard(), "");
}

TEST_F(SoundTests, TheLeastImportantAreDropped) {
    Sounds::Play(Sound::Find("body/cloth"));
    for (int i = 0; i < 100; i++) Sounds::Play(Sound::Find("interface/go"));
    Sounds::Play(Sound::Find("body/armor"));
    RunFrames(1);
    EXPECT_EQ(Sounds::Now().size(), 48u);
    EXPECT_EQ(Sounds::Now().back().sound->name, "interface/go");
}
