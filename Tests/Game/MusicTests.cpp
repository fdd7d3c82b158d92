/*
 * Plays scenes, tracks and interface loops in a test world and judges them by what Sounds::Now
 * says is heard. The tests write small scenes that hold the music template, load them, let time
 * run and compare loudness. The wish for music in PlayerSettings is shared state, so a test sets
 * it before it loads its scene. The last two tests do without MusicContainer: they follow a loop
 * of the interface through its fades, and a mouth that moves with its clip.
 */
#include "AudioClipLoudness.h"
#include "Events.h"
#include "GameWorld.h"
#include "InterfaceSoundController.h"
#include "MusicContainer.h"
#include "PlayerSettings.h"

struct Music : GameWorld {
    // A sound that isn't playing and one that plays at no volume both give 0. Of several with the
    // same name the first one found counts, so this can't tell whether a sound is doubled.
    static float LoudnessOf(const std::string& name) {
        for (const Sounds::Heard& heard : Sounds::Now())
            if (heard.sound->name == name) return heard.loudness;
        return 0;
    }
    // The wish is set before the scene loads, and two frames pass before MusicContainer::instance
    // is used.
    void JumpWithMusic(bool wanted) {
        Write("Scenes/Elsewhere.xml", R"(<scene><object template="Sounds/Music"/></scene>)");
        PlayerSettings::SettingsMusic = wanted;
        Scenes::Load("Elsewhere");
        RunFrames(2);
        MusicContainer::instance->PlayTrack("Drop");
    }
};

TEST_F(Music, EachSceneHasItsTrack) {
    for (const char* const name : {"Harbor", "Arena", "Elsewhere"})
        Write("Scenes/" + std::string(name) + ".xml", R"(<scene><object template="Sounds/Music"/></scene>)");
    PlayerSettings::SettingsMusic = false;
    Scenes::Load("Harbor");
    Run(1);
    EXPECT_EQ(LoudnessOf("music/battle-calm"), 0);
    PlayerSettings::SettingsMusic = true;
    Run(1);
    EXPECT_GT(LoudnessOf("music/battle-calm"), 0);

    // No time runs between the two readings of the position, so an equal one means that asking for
    // the track already playing doesn't start it again.
    const Ref<AudioSource> source = MusicContainer::instance->Object()->Get<AudioSource>();
    const int position = source->SamplePosition();
    MusicContainer::instance->PlayTrack("Harbor");
    EXPECT_EQ(source->SamplePosition(), position) << "it goes on";

    Scenes::Load("Arena");
    // Three seconds leave the track of the scene before enough time to fall silent, as 0 is
    // expected of it here.
    Run(3);
    EXPECT_EQ(LoudnessOf("music/battle-calm"), 0);
    EXPECT_GT(LoudnessOf("music/battle-danger"), 0);
    // This scene has the same template but no track, so nothing at all may be heard.
    Scenes::Load("Elsewhere");
    Run(3);
    EXPECT_TRUE(Sounds::Now().empty());
}

TEST_F(Music, AFightOnAMapOfAPlayerHasMusicAndBuildingItHasNone) {
    Write("Scenes/Builder.xml", R"(<scene><object template="Sounds/Music"/></scene>)");
    PlayerSettings::SettingsMusic = true;
    Scenes::Load("Builder");
    Run(1);
    EXPECT_EQ(LoudnessOf("music/battle-calm"), 0);
    // Music was wanted all along, so the silence before came from the scene; what starts it now is
    // the object that names a track.
    Write("Test/Fight.xml", R"(<object><AddMusic track="Players' maps"/></object>)");
    Copy("Test/Fight");
    Run(1);
    EXPECT_GT(LoudnessOf("music/battle-calm"), 0);
}

TEST_F(Music, DangerBringsInItsLayerAndIsForgotten) {
    Write("Scenes/Playground.xml", R"(<scene><object template="Sounds/Music"/></scene>)");
    PlayerSettings::SettingsMusic = true;
    Scenes::Load("Playground");
    Run(1);
    // Divided by the sound's own volume, this is a share of its full loudness, so the limits below
    // hold however loud the file is set.
    const auto danger = [] { return LoudnessOf("music/battle-danger") / Sound::Find("music/battle-danger")->volume; };
    EXPECT_GT(danger(), 0) << "it keeps the beat";
    EXPECT_LT(danger(), 0.05f);
    MusicContainer::FeelDanger(1);
    Run(2);
    EXPECT_GT(danger(), 0.75f);
    EXPECT_GT(LoudnessOf("music/battle-calm"), 0);
    // Nobody calls Relax here: the danger has to fade by itself within 20 seconds, while after
    // Relax further down 1.1 seconds must do.
    Run(20);
    EXPECT_LT(danger(), 0.05f);

    MusicContainer::FeelDanger(1);
    Run(2);
    MusicContainer::Relax();
    Run(1.1);
    EXPECT_LT(danger(), 0.05f) << "the danger is over, and nobody has to wait until it is forgotten";
}

TEST_F(Music, WhoSwitchesItOffAndOnHearsItOnce) {
    Write("Scenes/Playground.xml", R"(<scene><object template="Sounds/Music"/></scene>)");
    PlayerSettings::SettingsMusic = true;
    Scenes::Load("Playground");
    Run(1);
    // A tenth of a second is short enough for the old playback to be still fading when music is
    // wanted again. Counting the entries shows whether a second one was started beside it;
    // LoudnessOf would not.
    for (const bool wanted : {false, true}) {
        PlayerSettings::SettingsMusic = wanted;
        Run(0.1);
    }
    EXPECT_EQ(std::ranges::count(Sounds::Now(), Sound::Find("music/battle-calm"), &Sounds::Heard::sound), 1);
}

TEST_F(Music, ATuneIsFollowedByWhatItLeadsTo) {
    JumpWithMusic(true);
    // The following track is silent after 20 seconds and heard after 32, so the tune has to end
    // between the two.
    Run(20);
    EXPECT_EQ(LoudnessOf("music/island-calm"), 0);
    Run(12);
    EXPECT_GT(LoudnessOf("music/island-calm"), 0);
}

TEST_F(Music, ATuneIsOverAlsoForWhoDidNotWantToHearIt) {
    JumpWithMusic(false);
    // With music off the tune has to run out all the same: after 60 seconds, switching it on must
    // bring the track that follows and not the tune.
    Run(60);
    EXPECT_TRUE(Sounds::Now().empty());
    PlayerSettings::SettingsMusic = true;
    Run(1);
    EXPECT_EQ(LoudnessOf("music/drop"), 0) << "he has landed long ago";
    EXPECT_GT(LoudnessOf("music/island-calm"), 0);
}

TEST_F(Music, ALoopOfTheInterfaceFadesAndGivesWay) {
    Make("Sounds")->Add<InterfaceSoundController>();
    const Ref<AudioSource> source = InterfaceSoundController::instance->Object()->Get<AudioSource>();
    const Sound* const loop = Sound::Find("surroundings/sea");
    // Two seconds pass after the start, so what is measured next is the loop at its full loudness.
    const auto start = [&] {
        InterfaceSoundController::StartLoopSound(loop, 0.8f);
        Run(2);
    };
    start();
    const float whole = LoudnessOf(loop->name);
    InterfaceSoundController::StopLoopSoundWithFade(1);
    Run(0.5);
    // Half of a fade of one second leaves half the loudness.
    EXPECT_NEAR(LoudnessOf(loop->name), whole / 2, whole / 20);
    InterfaceSoundController::StopLoopSoundWithFade(1);
    Run(0.5);
    // The second fade starts from the half that was left, and half of it is over: 1/2 of 1/2 is
    // 1/4. Starting from the full loudness again would give 1/2.
    EXPECT_NEAR(LoudnessOf(loop->name), whole / 4, whole / 20) << "another one goes on from there";
    Run(0.6);
    EXPECT_LT(LoudnessOf(loop->name), whole / 20);
    // At the end of the fade the clip is taken away and the volume is back at the 0.8 it was
    // started with, not at the 0 the fade came down to.
    EXPECT_FALSE(source->Clip());
    EXPECT_EQ(source->volume, 0.8f);

    start();
    InterfaceSoundController::StopLoopSoundWithFade(1);
    Run(0.5);
    // The new loop comes in the middle of a fade and then plays for two seconds, longer than the
    // half second that fade had left.
    start();
    EXPECT_NEAR(LoudnessOf(loop->name), whole, whole / 100) << "a new loop is not cut off by the fade of the last";
    // No frame runs in between, so leaving a battle has to stop the loop at once and without a
    // fade.
    Events::BattleLeft();
    EXPECT_FALSE(source->IsPlaying());
}

TEST_F(Music, AMouthOpensWhileItsClipIsLoud) {
    Write("Test/mouth.xml", R"(<panel>
        <picture name="closed" of="icon coins"><AudioClipLoudness playOnEnable="true" testObject="/open" clipsForPlay="music/victory" lowerLimit="0.3"/></picture>
        <box name="open" active="false"/>
    </panel>)");
    Copy("Test/mouth");
    const Ref<AudioClipLoudness> mouth = Scenes::FindFirst<AudioClipLoudness>();
    // Each look also checks that just one of the two pictures is shown, the open mouth or the
    // closed one.
    const auto isOpen = [&] {
        EXPECT_NE(mouth->testObject->IsActive(), mouth->Object()->Get<Widget>()->IsEnabled());
        return mouth->testObject->IsActive();
    };
    Run(1);
    EXPECT_TRUE(isOpen());
    // One second has passed already, so after the whole length of the clip it has been over for a
    // second.
    Run(Sound::Find("music/victory")->Length());
    EXPECT_FALSE(isOpen()) << "it is over";
}
