/*
 * Listens to what the player hears: his own shots, steps and hands, what hurts him, and how the
 * music gives way. A test does something, lets a little time run and then asks Sounds::Now, which
 * tells what is sounding at that moment, so the length of the runs decides what is found. Waiting
 * between cases lets earlier sounds die away and the protection after birth end.
 */
#include "Character.h"
#include "Engine/Sound/SilentWorld.h"
#include "Life.h"
#include "MusicContainer.h"
#include "PlayerSettings.h"
#include "ShotSound.h"
#include "Weapon.h"

TEST_F(Character, ItsShotsTellTheWeaponAndThePlace) {
    TakeInHand("Weapon_25");
    Shoot(0.05);
    for (const char* const sound : {"weapons/rifle/heavy", "weapons/handling/action", "weapons/echo/field"})
        EXPECT_TRUE(IsHeard(sound)) << sound;
    EXPECT_FALSE(IsHeard("weapons/handling/case")) << "it is still in the air";
    Run(0.5);
    EXPECT_TRUE(IsHeard("weapons/handling/case"));
    Shoot(1);
    Run(0.4);
    const Sound* const echo = Sound::Find("weapons/echo/field");
    EXPECT_EQ(std::ranges::count(Sounds::Now(), echo, &Sounds::Heard::sound), 1) << "of a whole burst";

    // The slab hangs from 4.5 to 5.5 m above the ground and turns the echo of the field into that
    // of a hall.
    MakeSolid("Roof", {0, 5, 0}, {20, 1, 20});
    TakeInHand("Weapon_23");
    Shoot(0.02);
    EXPECT_TRUE(IsHeard("weapons/echo/hall"));
}

TEST_F(Character, MusicLeavesRoomForWhoShootsFarAway) {
    PlayerSettings::SettingsMusic = true;
    Copy("Sounds/Music");
    MusicContainer::instance->PlayTrack("Harbor");
    TakeInHand("Weapon_23");
    Run(1);
    const auto loudness = [] {
        const std::vector<Sounds::Heard> heard = Sounds::Now();
        const auto found = std::ranges::find(heard, Sound::Find("music/battle-calm"), &Sounds::Heard::sound);
        return found == heard.end() ? 0 : found->loudness;
    };
    const float whole = loudness();
    // A shot softens the music only at 120 m in the open: 10 m is too near and 700 m too far, and
    // while a SilentWorld stands in the scene the music doesn't give way either.
    for (const auto& [away, isBehindResult, isSofter] :
        {std::tuple{10, false, false}, {120, false, true}, {120, true, false}, {700, false, false}}) {
        const Ref<SceneObject> result = Make("Result");
        if (isBehindResult) result->Add<SilentWorld>();
        ShotSound::Play(*me->currWeapon->Controller(), {0, 0, float(away)});
        Run(1);
        EXPECT_EQ(loudness() < whole * 0.7f, isSofter) << away;
        result->DestroyNow();
        Run(4);
        EXPECT_EQ(loudness(), whole);
    }
}

TEST_F(Character, HearsWhatHurtsIt) {
    Run(4);  // newborn, he is safe for a while
    const Ref<SceneObject> enemy = Make("Player7");
    // The 7 given to GetDamage below belongs to this Player7. He stands to the right, so the
    // direction toward him has an x of nearly 1.
    enemy->SetPosition({20, 0, 0});
    const std::pair<const char*, const char*> hurts[] = {
        {"Weapon_23", "weapons/hit/bullet"},
        {"Weapon_0", "weapons/hit/blade"},
        {"Storm", "body/shock"},
        {"Water", "body/choke"},
        {"Weapon_260", "body/blast"},
        {"Weapon_42", "body/burn"},
    };
    for (const auto& [weapon, sound] : hurts) {
        me->GetDamage(1, 7, weapon);
        RunFrames(1);
        const std::vector<Sounds::Heard> heard = Sounds::Now();
        const auto found = std::ranges::find(heard, Sound::Find(sound), &Sounds::Heard::sound);
        ASSERT_NE(found, heard.end()) << weapon;
        if (std::string(sound).starts_with("weapons"))
            EXPECT_GT(found->toward.x, 0.9f) << "from the side of who does it";
        else EXPECT_EQ(heard.size(), 1u) << "it hurts each second, and leaves shots their voice";
        Run(2);
    }
}

TEST_F(Character, TheStormDoesntTickLikeAClock) {
    Run(4);
    std::string heard;
    for (int hit = 0; hit < 12; hit++) {
        me->GetDamage(1, 7, "Storm");
        RunFrames(1);
        // One mark for each hit, about a second apart: "!..!.!" would do, while "!!" means that
        // two hits in a row were told.
        heard += IsHeard("body/shock") ? '!' : '.';
        Run(1);
    }
    EXPECT_EQ(heard[0], '!') << "one is told at once";
    EXPECT_GE(std::ranges::count(heard, '!'), 3) << heard;
    EXPECT_EQ(heard.find("!!"), std::string::npos) << heard;
}

TEST_F(Character, HearsItsArmorBreakOnce) {
    const auto breaks = [&](float armor, float damage) {
        Run(4);
        Life::Mine().SetArmor(armor);
        me->GetDamage(damage, 7, "Weapon_23");
        RunFrames(1);
        return IsHeard("body/armor-broken");
    };
    // Armor of 10 outlasts a damage of 5 and breaks under 15; where there was none to begin with,
    // nothing can break.
    EXPECT_FALSE(breaks(10, 5));
    EXPECT_TRUE(breaks(10, 15));
    EXPECT_FALSE(breaks(0, 5)) << "there is none any more";
}

TEST_F(Character, HearsItsOwnStepsAndHands) {
    std::set<std::string> heard;
    const auto listen = [&](double seconds) {
        // Short sounds would be over by the end of a whole second, so it listens after each 0.05 s
        // and gathers the names in a set.
        for (double past = 0; past < seconds; past += 0.05) {
            Run(0.05);
            for (const Sounds::Heard& one : Sounds::Now()) heard.insert(one.sound->name);
        }
    };
    me->SetMoveDirection(Vector3::Forward);
    listen(1);
    me->SetMoveDirection({});
    me->WeaponName("Weapon_23");
    // One round in the clip and three in the pocket leave something to load, or none of the sounds
    // of reloading would come.
    SetRounds("Weapon_23", 1, 3);
    me->currWeapon->Reload();
    listen(1);
    for (const char* const sound : {"body/step/path", "weapons/handling/draw", "weapons/handling/magazine-out",
             "weapons/handling/magazine-in", "weapons/handling/bolt"})
        EXPECT_TRUE(heard.contains(sound)) << sound;
}
