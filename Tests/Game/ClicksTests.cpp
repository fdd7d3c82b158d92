/*
 * Follows taps and presses from the input to what they set off: things in the room, buttons,
 * sounds, a timer and a lock that depends on the level. Most scenes are small XML pieces written
 * by the test itself, whose events switch named objects on or off, so the result can be read from
 * those objects. Taps go through the mouse and the camera, while Touches presses a given object
 * directly. Sounds and destroyed objects are checked after at least one more frame.
 */
#include "ButtonEvent.h"
#include "ClickableObject.h"
#include "DisableByLevel.h"
#include "Engine/Input/InputFeed.h"
#include "Engine/Interface/Touches.h"
#include "Engine/Program/Screen.h"
#include "Events.h"
#include "GameWorld.h"
#include "MenuController.h"
#include "PopupWindowsController.h"
#include "Timer.h"
#include "UIPlaySoundButton.h"
#include "UserData.h"

struct Clicks : GameWorld {
    // Static, so it outlives a test and has to be emptied for the next one. Each word broadcast is
    // added with a space after it.
    static inline std::string heard;
    Clicks() {
        heard.clear();
        Events::broadcastString.Add(
            {Make("Listener")->Add<ButtonEvent>().Get(), [](const std::string& word) { heard += word + " "; }});
    }
    // The button is held for the given game time, which decides whether the tap is a click. Two
    // more frames let the release take effect.
    static void Tap(Vector2 place, double seconds) {
        InputFeed::MoveMouseTo(place);
        InputFeed::Press(Key::Mouse0);
        Run(seconds);
        InputFeed::Release(Key::Mouse0);
        RunFrames(2);
    }
};

TEST_F(Clicks, AThingInTheRoomIsTapped) {
    Write("Test/lever.xml", R"(<object name="Lever" position="0 0 5"><BoxCollider size="1 1 1"/><ClickableObject>
        <onPressDown target="down" call="SetActive" value="true"/><onPressUp target="up" call="SetActive" value="true"/><onClick target="clicked" call="SetActive" value="true"/>
        </ClickableObject><object name="down" active="false"/><object name="up" active="false"/><object name="clicked" active="false"/></object>)");
    Make("Camera")->Add<Camera>()->main = true;
    const Ref<SceneObject> lever = Copy("Test/lever");
    // Names the children that were switched on and switches them off for the next tap. They come
    // in the order of the tree, so the text tells what fired but not what fired first.
    const auto taken = [&] {
        std::string names;
        for (const Ref<SceneObject>& one : lever->Children())
            if (one->OwnActive()) {
                names += one->Name() + " ";
                one->SetActive(false);
            }
        return names;
    };
    const Vector2 middle{float(Screen::Width()) / 2, float(Screen::Height()) / 2};
    // 0.2 seconds is short enough for a click. After 0.4 the press and the release still count,
    // but the click doesn't.
    Tap(middle, 0.2);
    EXPECT_EQ(taken(), "down up clicked ");
    Tap(middle, 0.4);
    EXPECT_EQ(taken(), "down up ");
    // A corner of the screen, where the ray misses the lever.
    Tap({5, 5}, 0.1);
    EXPECT_EQ(taken(), "");

    Write("Test/over.xml", R"(<panel><button name="over" width="100" height="100"/></panel>)");
    const Ref<SceneObject> over = Copy("Test/over");
    Tap(middle, 0.1);
    EXPECT_EQ(taken(), "") << "a button lies over it";
    // Removed before the next part, where only the open window may keep the tap from the lever.
    over->DestroyNow();

    Write("Test/popup.xml",
        R"(<panel><PopupWindowsController _windows="quit"/><box name="quit"><PopupUiHandler _panel="window" _windowName="QuitMenu"/><box name="window"/></box></panel>)");
    Copy("Test/popup")->Get<PopupWindowsController>()->ShowWindow(PopupWindow::QuitMenu);
    RunFrames(1);
    Tap(middle, 0.1);
    EXPECT_EQ(taken(), "") << "a window is open";
}

TEST_F(Clicks, WhatIsTouchedActsAndSounds) {
    Write("Test/buttons.xml", R"(<panel>
        <button name="replay"><SendEventFromUI eventToBroadcast="Replay"/><DestroyOnClick SceneObject="/crate"/><UIPlaySoundButton audioClip="interface/buy" trigger="OnRelease"/></button>
        <box name="plain"><UIPlaySoundButton audioClip="interface/buy" trigger="OnPress"/><ButtonEvent><onPressUp target="/lamp" call="SetActive" value="false"/></ButtonEvent></box>
        <box name="crate"/><box name="lamp"/></panel>)");
    Copy("Test/buttons");
    Make("Sounds")->Add<AudioSource>();
    Scenes::Find("Sounds")->Add<InterfaceSoundController>();
    const auto sounds = [] { return Sounds::Now().size(); };
    SceneObject& replay = *Scenes::Find("replay");
    Touches::Press(replay, true);
    // The word goes out with the press and must not come again with the release. The sound waits
    // for the release.
    EXPECT_EQ(heard, "Replay ");
    EXPECT_EQ(sounds(), 0u);
    Touches::Press(replay, false);
    EXPECT_EQ(heard, "Replay ");
    RunFrames(1);
    EXPECT_EQ(sounds(), 1u);

    // ButtonEvent works on a plain box and switches the lamp off, after which Find no longer gives
    // it. The box's sound isn't played: the count stays at the one from replay.
    SceneObject& plain = *Scenes::Find("plain");
    Touches::Press(plain, true);
    Touches::Press(plain, false);
    EXPECT_FALSE(Scenes::Find("lamp"));
    RunFrames(1);
    EXPECT_EQ(sounds(), 1u) << "it is no button";

    Touches::Click(replay);
    RunFrames(1);
    EXPECT_FALSE(Scenes::Find("crate"));
}

TEST_F(Clicks, EachPressIsHeard) {
    Write("Test/heard.xml", R"(<panel>
        <button name="done" sound="interface/press"><onClick target="/done" call="SetActive" value="false"/></button>
        <button name="closed" sound="interface/press" state="disabled"/></panel>)");
    Copy("Test/heard");
    // The extra second lets the sound end, so that the first one playing next time belongs to the
    // next button.
    const auto heardOf = [](const char* button) {
        Touches::Click(*Scenes::Find(button));
        RunFrames(1);
        const std::string sound = Sounds::Now().empty() ? "" : Sounds::Now()[0].sound->name;
        Run(1);
        return sound;
    };
    EXPECT_EQ(heardOf("done"), "interface/press") << "though the click hides it";
    // A disabled button answers with a sound of its own kind instead of the one it was given.
    EXPECT_EQ(heardOf("closed"), "interface/refused");
}

TEST_F(Clicks, TimeIsCountedUpAndDown) {
    const Ref<SceneObject> object = Make("Clock");
    const Ref<Timer> timer = object->Add<Timer>();
    // One second at this factor makes 3725.5 seconds, which is 1 hour, 2 minutes and 5.5 seconds.
    // The second after StopTimer must add nothing.
    timer->timeScaleFactor = 3725.5f;
    timer->StartTimer();
    Run(1);
    timer->StopTimer();
    Run(1);
    EXPECT_EQ(timer->GetFormattedTime(2), "02:05");
    EXPECT_TRUE(timer->GetFormattedTime(0).starts_with("01:02:05:")) << timer->GetFormattedTime(0);

    timer->ResetTimer();
    // Now it counts down twice as fast: after 4 seconds 10 - 4 * 2 = 2 are left. Two more would
    // lead to -2, but it stops at zero.
    timer->timeScaleFactor = 2;
    timer->SetCountdownTime(10);
    timer->StartTimer();
    Run(4);
    EXPECT_EQ(timer->GetSeconds(), 2);
    Run(2);
    EXPECT_EQ(timer->GetFormattedTime(1), "00:00:00");
}

TEST_F(Clicks, ALockOpensWithTheLevel) {
    Write("Test/lock.xml",
        R"(<panel><DisableByLevel minimumLevel="5" levelLabel="level" enableIfNoLevelGOs="locked" alphaReduseIfNoLevelGOs="picture" switchButtonsEnabled="enter"/>
        <label name="level"/><box name="locked"/><picture name="picture" of="icon shop"/><button name="enter"/></panel>)");
    // One level short: the label names the level needed, the box marks the lock, the picture is
    // faded to 0.3 and the button is disabled.
    UserData::Level = 4;
    const Ref<SceneObject> lock = Copy("Test/lock");
    EXPECT_EQ(lock->Child("level")->Get<Label>()->Text(), "5 lvl");
    EXPECT_TRUE(lock->Child("locked")->OwnActive());
    EXPECT_FLOAT_EQ(lock->Child("picture")->Get<Sprite>()->Alpha(), 0.3f);
    EXPECT_FALSE(lock->Child("enter")->Get<Button>()->IsEnabled());
    // Reaching the minimum is enough, it needn't be passed. The event makes the lock look again,
    // and all the changes are taken back without a new copy.
    UserData::Level = 5;
    Events::OnNewLevel(5);
    EXPECT_FALSE(lock->Child("locked")->OwnActive());
    EXPECT_FLOAT_EQ(lock->Child("picture")->Get<Sprite>()->Alpha(), 1);
    EXPECT_TRUE(lock->Child("enter")->Get<Button>()->IsEnabled());
}
