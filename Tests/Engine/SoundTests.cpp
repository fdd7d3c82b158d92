/*
 * Checks what a listener hears by letting frames pass and then reading the list in Sounds::Now().
 * The fixture puts a source on one object and the listener on another; tests move these, start
 * sounds and let time run before they look, because loudness follows places and fades over time.
 * The first entry of the list counts as the one heard best. The wall check and the music switch
 * are shared by all tests, so a test that changes one puts it back at its end.
 */
#include "Engine/Interface/WidgetMotion.h"
#include "Engine/Sound/AudioListener.h"
#include "Engine/Sound/AudioSource.h"
#include "Engine/Sound/SilentWorld.h"
#include "Engine/Sound/SoundWalls.h"
#include "Engine/Sound/Sounds.h"
#include "Tests/World.h"

struct SoundTests : World {
    ~SoundTests() override {  // what rings on ends here
        // The objects go first and then three seconds pass, so that fading sounds are over before
        // another test counts what is heard.
        Scenes::Clear(DestructionCause::Quitting);
        Run(3);
    }

    Ref<SceneObject> lamp = Make("Lamp"), player = Make("Player");
    // Members are initialized in the order they are declared, so both objects have to stay above
    // the components added to them.
    Ref<AudioSource> source = lamp->Add<AudioSource>();
    Ref<AudioListener> ears = player->Add<AudioListener>();
    const Sound *shot = Sound::Find("weapons/rifle/shot"), *bell = Sound::Find("things/glider");

    // The name of what is heard best.
    static std::string Heard() {
        // Each call moves time on by a frame, so two calls in a row don't look at the same moment.
        RunFrames(1);
        return Sounds::Now().empty() ? "" : Sounds::Now()[0].sound->name;
    }
    // Adds up all entries of that name, as one sound can ring from several places at once. The
    // result is 0 when it isn't heard at all.
    static float LoudnessOf(std::string_view name) {
        float loudness = 0;
        for (const Sounds::Heard& heard : Sounds::Now())
            if (heard.sound->name == name) loudness += heard.loudness;
        return loudness;
    }
};

TEST_F(SoundTests, AnotherClipStopsWhatPlays) {
    source->SetClip(shot);
    EXPECT_FALSE(source->IsPlaying());
    source->Play();
    RunFrames(5);
    source->SetClip(shot);
    EXPECT_TRUE(source->IsPlaying());
    // That is 882 samples for each of the five frames, give or take 200 in all. Setting the same
    // clip again must not take it back to 0.
    EXPECT_NEAR(source->SamplePosition(), 4410, 200);
    source->SetClip(bell);
    EXPECT_FALSE(source->IsPlaying());
}

TEST_F(SoundTests, ASoundEndsAndALoopDoesNot) {
    source->SetClip(shot);
    source->Play();
    // A shot of 1 second gets 1.3 seconds here, enough to be over even if it plays somewhat
    // slower.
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
    // The direction has a length of 1 whatever the distance: a lamp 20 to the right gives Right,
    // not (20, 0, 0).
    EXPECT_EQ(Sounds::Now()[0].toward, Vector3::Right);
    // Without this the nearer shot could still head the list that Heard() reads, in place of the
    // one 200 away.
    source->Stop();

    Sounds::PlayAt(shot, {0, 0, 200});
    EXPECT_EQ(Heard(), "weapons/rifle/shot-far");
}

TEST_F(SoundTests, AWallMakesSofter) {
    // The wall is the plane x = 0: it stands between two places when their x have different signs.
    // For -1 and 6 the product is -6, so there is a wall; for 13 and 6 it is 78, so there is none.
    SoundWalls::isBetween = [](const Vector3& ears, const Vector3& place) { return ears.x * place.x < 0; };
    source->SetClip(bell);
    source->Play();
    lamp->SetPosition({6, 0, 0});
    player->SetPosition({-1, 0, 0});
    Run(1);
    const float behind = LoudnessOf(bell->name);
    // The listener was 7 away from the lamp at x = -1 and is 7 away again at x = 13, so only the
    // wall can make a difference.
    player->SetPosition({13, 0, 0});
    // Right after the corner the sound must still be on its way up; half a second later it has
    // arrived.
    Run(0.05);
    const float corner = LoudnessOf(bell->name);
    Run(0.5);
    EXPECT_GT(LoudnessOf(bell->name), behind * 1.5f);
    EXPECT_LT(corner, LoudnessOf(bell->name) * 0.95f) << "not in one jump";
    SoundWalls::isBetween = nullptr;
}

TEST_F(SoundTests, WhatStrikesSideBySideIsOneNoise) {
    const Sound* const stone = Sound::Find("weapons/hit/stone");
    // The first three start in the same frame within 0.8 of each other and become one entry. The
    // one at 9 stays apart, which makes two.
    for (const float aside : {0.f, 0.3f, 0.8f, 9.f}) Sounds::PlayAt(stone, {aside, 0, 5});
    RunFrames(1);
    EXPECT_EQ(Sounds::Now().size(), 2);
    // The place is the same but the moment isn't, so this one is an entry of its own.
    Sounds::PlayAt(stone, {0, 0, 5});
    RunFrames(1);
    EXPECT_EQ(Sounds::Now().size(), 3) << "the next one, a moment later";
}

// Both versions weigh as much as their files are loud, so that a shot only ever gets softer as one goes away.
TEST_F(SoundTests, TheVersionForAfarTakesOverUnnoticed) {
    struct {
        float distance, decibels;
        bool close, afar;
    } const cases[] = {
        {1, 0, true, false},
        {10, -5, true, false},
        {44, -10.6f, true, false},
        {60, -12.1f, true, true},
        {89, -14.1f, true, true},
        {100, -14.8f, false, true},
        {630, -99, false, false},
    };
    // Brings the far version to the scale of the close one: heard at its own full volume, it
    // counts as much as the close one at its full volume.
    const float levels = shot->volume / shot->afar->volume;
    for (const auto& [distance, decibels, close, afar] : cases) {
        Sounds::PlayAt(shot, {0, 0, distance});
        RunFrames(1);
        const float near = LoudnessOf(shot->name), far = LoudnessOf(shot->afar->name) * levels;
        EXPECT_EQ(near > 0, close) << distance;
        EXPECT_EQ(far > 0, afar) << distance;
        // Two different recordings add up by their power, hence the hypotenuse: both at half
        // volume make 0.71 of it, or -3 decibels. When neither is heard the logarithm is minus
        // infinity, and the maximum turns that into the -99 of the last row.
        EXPECT_NEAR(std::max(-99.f, 20 * std::log10(std::hypot(near, far) / shot->volume)), decibels, 1.3f) << distance;
        // Lets this shot ring out, as LoudnessOf would add it to the next one.
        Run(4);
    }
}

TEST_F(SoundTests, ALoopStaysWholeWhileItsVersionsChange) {
    const Sound* const flames = Sound::Find("weapons/flamethrower/loop");
    source->SetClip(flames);
    source->Play();
    Run(1);
    float before = LoudnessOf(flames->name);
    for (float distance = 3; distance < 100; distance += 1) {
        lamp->SetPosition({distance, 0, 0});
        RunFrames(1);
        const float now = std::hypot(LoudnessOf(flames->name), LoudnessOf(flames->afar->name) / flames->afar->volume);
        EXPECT_LT(now, before) << distance;
        // Each step must be softer, but by less than a quarter: after 0.4 anything between 0.3 and
        // 0.4 will do. A hole between the two versions would fall below that.
        EXPECT_GT(now, before * 0.75f) << distance;
        before = now;
    }
}

TEST_F(SoundTests, ScenesChangeTheirAirAndMusicSoftly) {
    const auto scene = [](const std::string& name, const std::string& air, const std::string& music) {
        Write("Scenes/" + name + ".xml",
            "<scene><object name='Map'><AudioSource clip='" + air + "' playAtOnce='true'/><AudioSource clip='" + music +
                "' playAtOnce='true'/></object></scene>");
    };
    // Found anew at each call, since each scene brings its own Map. The music is the second source
    // written above, so its index is 1.
    const auto musicAt = [] { return Scenes::Find("Map")->GetAll<AudioSource>()[1]->SamplePosition(); };
    scene("Quay", "surroundings/sea", "music/garage");
    scene("Hall", "surroundings/garage", "music/garage");
    scene("Ring", "surroundings/garage", "music/battle-danger");

    Scenes::Load("Quay");
    RunFrames(2);
    // Music that follows silence is at full volume at once, while the air is still rising from
    // nothing.
    const float whole = LoudnessOf("music/garage");
    EXPECT_EQ(whole, Sound::Find("music/garage")->volume) << "begins with its first beat";
    EXPECT_LT(LoudnessOf("surroundings/sea"), 0.1f);
    Run(4);
    const int position = musicAt();

    // Both scenes name the same music, so it neither starts again nor fades. Only the air changes,
    // and after a second the old and the new one are both heard.
    Scenes::Load("Hall");
    Run(1);
    EXPECT_GT(musicAt(), position) << "goes on";
    EXPECT_EQ(LoudnessOf("music/garage"), whole);
    EXPECT_GT(LoudnessOf("surroundings/sea"), 0.1f);
    EXPECT_GT(LoudnessOf("surroundings/garage"), 0.1f);

    Scenes::Load("Ring");
    // Other music makes the old one fade: about half is left after 0.4 seconds and exactly nothing
    // after 3.
    Run(0.4);
    EXPECT_NEAR(LoudnessOf("music/garage"), whole / 2, whole / 10);
    Run(2.6);
    EXPECT_EQ(LoudnessOf("music/garage"), 0);

    Sounds::SetMusic(false);
    RunFrames(1);
    EXPECT_EQ(LoudnessOf("music/battle-danger"), 0);
    EXPECT_GT(LoudnessOf("surroundings/garage"), 0);
    Sounds::SetMusic(true);
}

TEST_F(SoundTests, TheListenerEnabledLastHears) {
    const Ref<AudioListener> other = lamp->Add<AudioListener>();
    EXPECT_EQ(AudioListener::Hearing(), other);
    ears->SetEnabled(false);
    ears->SetEnabled(true);
    EXPECT_EQ(AudioListener::Hearing(), ears);
    // With no listener enabled a sound that has a place isn't heard, but one played without a
    // place still is.
    ears->SetEnabled(false);
    other->SetEnabled(false);
    source->PlayOnce(shot);
    EXPECT_EQ(Heard(), "");
    Sounds::Play(Sound::Find("interface/press"));
    EXPECT_EQ(Heard(), "interface/press");
}

TEST_F(SoundTests, WindowsAreHeardAsTheyComeAndGo) {
    const Ref<SceneObject> window = Make("Window");
    window->SetActive(false);
    window->Add<WidgetMotion>()->SetName("window opens");
    // The window was off when it got its motion, so this is its first opening and the sound
    // belongs to it.
    window->SetActive(true);
    EXPECT_EQ(Heard(), "interface/panel-open");
    Run(1);
    // The closing sound has to be heard although its object is already off.
    window->SetActive(false);
    EXPECT_EQ(Heard(), "interface/panel-close");
}

TEST_F(SoundTests, NoRecordingIsHeardTwiceInARow) {
    source->SetClip(shot);
    std::vector<float> before;
    for (int i = 0; i < 30; i++) {
        source->Play();
        const std::vector<float> now = source->PresentSamples(2000);
        // Each start must differ from the one just before it, not from all earlier ones. The first
        // is compared with an empty list and so always passes.
        EXPECT_NE(now, before) << i;
        before = now;
        RunFrames(1);
    }
}

TEST_F(SoundTests, InASilentWorldOnlyWhatHasNoPlaceIsHeard) {
    source->SetClip(Sound::Find("things/fire"));
    source->Play();
    Run(1);
    const Ref<SilentWorld> silence = Make("Silence")->Add<SilentWorld>();
    Run(1);
    EXPECT_EQ(LoudnessOf("things/fire"), 0);
    Sounds::Play(Sound::Find("interface/defeat"));
    EXPECT_EQ(Heard(), "interface/defeat");
    // The fire comes back without another Play: it was only kept from being heard, not stopped.
    silence->Object()->SetActive(false);
    Run(1);
    EXPECT_GT(LoudnessOf("things/fire"), 0);
}

TEST_F(SoundTests, AMissingSoundIsSilence) {
    // Three ways to have no sound: a null one, a source without a clip, and a name that isn't
    // found.
    source->PlayOnce(nullptr);
    source->Play();
    Sounds::Play(Sound::Find("no/such"));
    EXPECT_EQ(Heard(), "");
}

TEST_F(SoundTests, TheLeastImportantAreDropped) {
    Sounds::Play(Sound::Find("body/cloth"));
    // Three apart is too far to be joined into one noise, so there are 102 sounds for 48 places.
    // The last place must go to one of these and not to a sound without a place.
    for (int i = 0; i < 100; i++) Sounds::PlayAt(Sound::Find("interface/go"), {float(i * 3), 0, 0});
    Sounds::Play(Sound::Find("body/armor"));
    RunFrames(1);
    EXPECT_EQ(Sounds::Now().size(), 48u);
    EXPECT_EQ(Sounds::Now().back().sound->name, "interface/go");
}

TEST_F(SoundTests, OfWhatWasDroppedOnlyLoopsComeBack) {
    const Sound *const fallsDown = Sound::Find("weapons/handling/case"), *const hums = Sound::Find("things/lamp");
    const auto expect = [&](bool once, bool loop) {
        EXPECT_EQ(LoudnessOf(fallsDown->name) > 0, once);
        EXPECT_EQ(LoudnessOf(hums->name) > 0, loop);
    };
    source->SetClip(hums);
    source->Play();
    Sounds::PlayAt(fallsDown, {});
    RunFrames(1);
    expect(true, true);
    // Sixty hits are more than the 48 places, so both the falling case and the lamp are pushed
    // out.
    for (int i = 0; i < 60; i++) Sounds::PlayAt(Sound::Find("body/hit"), {float(i * 3), 0, 0});
    RunFrames(1);
    expect(false, false);
    // By now there is room again. The lamp's loop is taken up once more, while the case, played
    // once, stays away.
    Run(0.2);
    expect(false, true);
}
