/*
 * Uses the options as a player would: the fixture logs in and opens the page, and the tests
 * choose, tick, type and press keys on widgets found by name. They look at whether a choice holds
 * at once and after a scene is loaded, how keys are bound and lost, what a new name costs and
 * which page a key closes. The last tests let battles run slowly and watch the quality sink. Much
 * of this takes effect a frame or more later, so the helpers run frames after a press or click.
 * Settings, key bindings, prices and user data are static, and the page and the tests share them.
 */
#include <gmock/gmock.h>

#include "BattleKeys.h"
#include "Engine/Drawing/Surroundings.h"
#include "Engine/Input/Cursor.h"
#include "Engine/Input/Input.h"
#include "Engine/Input/InputFeed.h"
#include "Engine/Interface/Interface.h"
#include "Engine/Interface/Touches.h"
#include "Engine/Program/Program.h"
#include "Engine/Program/Screen.h"
#include "Events.h"
#include "FPSInGameController.h"
#include "GameWorld.h"
#include "KeyInputButton.h"
#include "KeyInputKeeper.h"
#include "Life.h"
#include "MenuController.h"
#include "MenuType.h"
#include "Messages.h"
#include "NicknameChange.h"
#include "ObjectTrees.h"
#include "PlayerSettings.h"
#include "QuestionPanel.h"
#include "ServerCopy.h"
#include "UserData.h"

struct OptionsPanel : LoggedInWorld {
    Ref<MenuController> menus = Make("Menus")->Add<MenuController>();
    Ref<SceneObject> panel;

    OptionsPanel() {
        // The look for a network asks this host, so renaming works without leaving the machine.
        // One test below puts a name there that can't be found.
        Options::Read({"--set", "ReachabilityHost=localhost"});
        // The prices go by how often he has changed his name: the first change is free and the
        // second costs 5.
        ConfigLoader::ConfigData["ChangeNamePricesAndroid"] = "[0, 5]";
        UserData::Name = "Juniper";
        RunFrames(1);
        Open();
    }
    // The page opened last is at the back of the list. The panel is fetched anew on each call,
    // because tests close the page and open it again.
    void Open() {
        MenuEvents::OpenMenuEvent(MenuType::Settings);
        panel = menus->GetOpenedMenus().back()->Object();
        RunFrames(1);
    }
    // The name has to be on the scene and switched on, for Scenes::Find can come back empty and
    // this doesn't ask.
    template <class T>
    static Ref<T> At(const std::string& name) {
        return Scenes::Find(name)->Get<T>();
    }
    // The key is down for one frame, so that it is seen, and three more pass after it is let go,
    // so that pages it closes are gone before the test looks.
    static void Press(Key key) {
        InputFeed::Press(key);
        RunFrames(1);
        InputFeed::Release(key);
        RunFrames(3);
    }
    static bool IsAsking() { return bool(Scenes::Find("question")); }
    static void Rename(const std::string& name) {
        At<TextInput>("player name")->SetValue(name);
        At<Button>("rename")->Click();
        RunFrames(1);
    }
    static void Agree() {
        At<Button>("yes")->Click();
        RunFrames(3);
    }
};

TEST_F(OptionsPanel, LeadsToTheChoicesOfPrivacyAsLongAsThereAreAny) {
    // The search goes through the panel because that also finds a button that is switched off, and
    // OwnActive reads the button's own switch.
    const auto isThere = [&] { return ObjectTrees::FindTransform(panel, "privacy")->OwnActive(); };
    EXPECT_FALSE(isThere());
    // The page settles whether to show the button when it opens, so it is closed, given 20 frames
    // to go away and opened again with the new option.
    MenuEvents::CloseMenuEvent(MenuType::Settings);
    RunFrames(20);
    Options::Read({"--set", "ConsentRequired=1", "--set", "ConsentError=no line"});
    Open();
    ASSERT_TRUE(isThere());
    // The need for consent ends while the page is open. The click still reports the error set
    // above, and afterwards the button is gone.
    Options::Read({"--set", "ConsentRequired=0"});
    ObjectTrees::FindTransform(panel, "privacy")->Get<Button>()->Click();
    RunFrames(2);
    EXPECT_FALSE(isThere());
    EXPECT_THAT(TakeErrors(), testing::ElementsAre("[GdprController::ShowPrivacyOptionsForm] Error: no line"));
    // Options outlive a test, so the error is taken back before another one meets it.
    Options::Read({"--set", "ConsentError="});
}

TEST_F(OptionsPanel, ChangesHoldAtOnceAndAfterARestart) {
    // The choices are worked out from this size: the one at index 1 is 0.6 of it, 1920 * 0.6 =
    // 1152 by 1080 * 0.6 = 648.
    StoredSettings::Protected().Set("MaxResolution", Vector2(1920, 1080));
    Vector2 resolution;
    int controls = 0;
    const auto keep = [&](int width, int height) { resolution = {float(width), float(height)}; };
    Events::OnChangeResolution.Add({menus.Get(), keep});
    Events::onChangeControl.Add({menus.Get(), [&] { controls++; }});

    At<DropDown>("resolution")->Choose(1);
    EXPECT_EQ(resolution, Vector2(1152, 648));
    EXPECT_EQ(Screen::WorldScale(), 0.6f);
    At<DropDown>("effects")->Choose(0);
    EXPECT_EQ(Surroundings::ShadowTexels(), 0);
    At<CheckBox>("save battery")->SetValue(true);
    EXPECT_EQ(Program::FrameCap(), 30);
    At<DropDown>("language")->SetValue("Русский");
    EXPECT_EQ(Localization::Text("0099"), "Да");
    // The choices above may have raised the event as well, so only the step from here counts.
    // Assigning the setting is enough to raise it once.
    const int before = controls;
    PlayerSettings::TypeControl = 0;
    EXPECT_EQ(controls, before + 1);

    // These values contradict the choices on purpose. When the scene is reported as loaded, the
    // stored settings have to win them back, as they would after a restart.
    Screen::SetWorldScale(1);
    Surroundings::SetShadowTexels(2048);
    Program::SetFrameCap(60);
    Scenes::onLoaded("Harbor", Loading::Single);
    EXPECT_EQ(Screen::WorldScale(), 0.6f);
    EXPECT_EQ(Surroundings::ShadowTexels(), 0);
    EXPECT_EQ(Program::FrameCap(), 30);
    EXPECT_EQ(PlayerSettings::Language.Get(), "Русский");
}

TEST_F(OptionsPanel, AllThatOneReadsThereFollowsTheLanguage) {
    const auto read = [&] {
        std::vector<std::string> texts;
        for (const Ref<Label>& label : panel->GetAllBelow<Label>(Switched::LeftOut))
            texts.push_back(label->ShownText());
        return texts;
    };
    At<DropDown>("language")->SetValue("Русский");
    RunFrames(1);
    // What the open page shows after the switch is compared with a page that was opened in the new
    // language. A label that reads its text only when it is made would differ here.
    const std::vector<std::string> changed = read();
    MenuEvents::CloseMenuEvent(MenuType::Settings);
    RunFrames(20);
    Open();
    EXPECT_EQ(changed, read());
}

TEST_F(OptionsPanel, SaysWhereTheStickIsToBeFound) {
    const struct {
        int scheme;
        bool isHidden;
        const char* text;
    } cases[] = {{0, false, "0511"}, {0, true, "0510"}, {1, false, "0510"}, {1, true, "0510"}};
    // Only scheme 0 with a visible stick gives the first text; the other three share the second.
    // The label has to follow at once, as no frame runs in between.
    for (const auto& [scheme, isHidden, text] : cases) {
        PlayerSettings::TypeControl = scheme;
        PlayerSettings::HideJoystick = isHidden;
        EXPECT_EQ(ObjectTrees::FindTransform(panel, "scheme")->Get<Label>()->Text(), Localization::Text(text));
    }
}

TEST_F(OptionsPanel, BackLeavesThePageThatLiesInFront) {
    panel->Call("ArrangeButtons");
    ASSERT_TRUE(Scenes::Find("LeftJoystick"));
    // The first Escape takes away the page for arranging the buttons and leaves the options open;
    // it takes a second one to close them.
    Press(Key::Escape);
    EXPECT_FALSE(Scenes::Find("LeftJoystick"));
    EXPECT_TRUE(MenuController::IsAnyOpened());
    Press(Key::Escape);
    EXPECT_FALSE(MenuController::IsAnyOpened());
}

TEST_F(OptionsPanel, WhoHasMovedAButtonIsAskedBeforeHeLeavesWithoutSaving) {
    const auto arrange = [this] {
        panel->Call("ArrangeButtons");
        RunFrames(1);
        return Scenes::Find("LeftJoystick")->LocalScale().x;
    };
    // The order matters. \"special\" leaves without saving: had it saved, the last round would
    // begin at 1.3, nothing would differ and no question would come. \"yes\" comes last, since it
    // changes what is stored.
    for (const char* const answer : {"no", "special", "yes"}) {
        const float before = arrange();
        const Ref<SceneObject> stick = Scenes::Find("LeftJoystick");
        stick->SetLocalScale(Vector3::One * 1.3f);
        Press(Key::Escape);
        ASSERT_TRUE(IsAsking());
        // The question has to lie above the page it asks about, or it couldn't be seen or clicked.
        EXPECT_GT(Scenes::FindFirst<QuestionPanel>()->BaseLayer(), stick->GetAbove<Panel>()->Depth());
        At<Button>(answer)->Click();
        RunFrames(3);
        EXPECT_EQ(bool(Scenes::Find("LeftJoystick")), answer == std::string("no")) << answer;
        // After \"no\" the page is still there and the Ref holds. Put back to its old size, the
        // stick counts as unmoved, so Escape closes the page without asking. After the other
        // answers the Ref is empty and both lines are skipped.
        if (stick) stick->SetLocalScale(Vector3::One * before);
        if (stick) Press(Key::Escape);
        EXPECT_FALSE(Scenes::Find("LeftJoystick")) << "as it was, it is left without a question";
    }
    EXPECT_EQ(arrange(), 1.3f);
}

TEST_F(GameWorld, EachSettingIsAppliedInEachScene) {
    // Being static, it can be set by the lambda without a capture and is still there if the lambda
    // is called late.
    static int light;
    StoredSetting<int> added("AddedTomorrow", 1, [](int value) { light = value; });
    added = 7;
    // The assignment may already have set the light, so it is cleared. The 7 can then come only
    // from loading the scene, which has to reach a setting that was made just now.
    light = 0;
    Scenes::onLoaded("Harbor", Loading::Single);
    EXPECT_EQ(light, 7);
}

TEST_F(OptionsPanel, SellsACleanNameOnly) {
    UserData::Energy = 7;
    // Without tags and outer blanks these are either empty or the name he already has. Nothing is
    // asked for them, and the field goes back to the old name.
    for (const char* const none : {"Juniper", "  ", "[b]", "[ff0000]Juniper "}) {
        Rename(none);
        EXPECT_FALSE(IsAsking()) << none;
        EXPECT_EQ(At<TextInput>("player name")->Value(), "Juniper");
    }
    Rename(" [b]Hazel ");
    ASSERT_TRUE(IsAsking());
    Agree();
    EXPECT_EQ(UserData::Name, "Hazel");
    EXPECT_EQ(UserData::Energy, 7) << "the first one is free";

    EXPECT_EQ(NicknameChange::GetCurrentNamePrice(), 5);
    Rename("Rowan");
    Agree();
    // A change that costs something waits for the network, so it takes an unknown number of
    // frames, while the free one was done within Agree. Then 7 - 5 leaves 2 gems.
    ASSERT_TRUE(RunUntil([] { return UserData::Name == "Rowan"; }));
    EXPECT_EQ(UserData::Energy, 2);

    Rename("Maple");
    Agree();
    // The button is off while the change is under way. It comes back after a refusal too, which
    // makes it the sign that the matter is settled.
    ASSERT_TRUE(RunUntil([] { return At<Button>("rename")->IsEnabled(); }));
    EXPECT_EQ(UserData::Name, "Rowan") << "too few gems";
    EXPECT_EQ(UserData::Energy, 2);

    // The list is read at each call. With none in it, the third change falls back to a price of
    // 50, far more than the 2 gems he has left.
    ConfigLoader::ConfigData["ChangeNamePricesAndroid"] = "[]";
    EXPECT_EQ(NicknameChange::GetCurrentNamePrice(), 50) << "the usual third price";
}

TEST_F(OptionsPanel, SaysWhatANameCostsAsSoonAsThatIsKnown) {
    MenuEvents::CloseMenuEvent(MenuType::Settings);
    RunFrames(20);
    // The page opens while nothing is known of the profile. The count of changes comes in only
    // afterwards, and the label has to follow it to the second price, 5.
    ServerCopy::Forget();
    Open();
    UserData::NameChanged = 1;
    UserData::Profile.SetLoaded(true);
    RunFrames(3);
    const Ref<SceneObject> price = ObjectTrees::FindTransform(panel, "rename")->Child("price");
    EXPECT_EQ(price->Get<Label>()->Text(), Localization::Text("options.rename", 5));
}

TEST_F(OptionsPanel, TakesNothingForANameWithoutANetwork) {
    UserData::Energy = 7;
    // One change is behind him, so this one would cost 5 of his 7 gems and has to be looked up
    // first.
    UserData::NameChanged = 1;
    // Names under .invalid are reserved never to resolve, so the search for a network is sure to
    // fail.
    Options::Read({"--set", "ReachabilityHost=nowhere.invalid"});
    Rename("Hazel");
    // Agree isn't used here, because its three frames might be enough for the search to end before
    // the button is checked.
    At<Button>("yes")->Click();
    EXPECT_FALSE(At<Button>("rename")->IsEnabled()) << "while it is looked up";
    ASSERT_TRUE(RunUntil([] { return At<Button>("rename")->IsEnabled(); }));
    EXPECT_EQ(UserData::Name, "Juniper");
    EXPECT_EQ(UserData::Energy, 7);
    EXPECT_EQ(TakeErrors().size(), 1u);
}

TEST_F(OptionsPanel, AKeyThatIsBoundOrClosesAListClosesNothingElse) {
    KeyInputKeeper::Init("");
    At<DropDown>("effects")->Open();
    Press(Key::Escape);
    EXPECT_FALSE(At<DropDown>("effects")->IsOpen());
    EXPECT_EQ(menus->OpenedMenuCount(), 1);
    At<Button>("show keys")->Click();
    RunFrames(1);
    // While a command waits for its key, the next key pressed is meant for it and not for the
    // menu. The lambda puts a command into that state.
    const auto wait = [](const std::string& command) {
        KeyInputKeeper::StartSettingInput(command);
        RunFrames(1);
    };
    wait("Menu");
    Press(Key::Tab);
    EXPECT_EQ(menus->OpenedMenuCount(), 1) << "it can't be chosen, nor does it close the menu now";
    EXPECT_EQ(At<Label>("missing keys")->Text(), Localization::Text("keys.refused"));
    // Escape ends the waiting and leaves the menu open.
    Press(Key::Escape);
    EXPECT_FALSE(KeyInputKeeper::IsSetting());
    wait("Menu");
    // The press that binds N to the menu doesn't yet work as the menu's key; the presses after it
    // do.
    Press(Key::N);
    EXPECT_EQ(KeyInputKeeper::GetKeyCode("Menu"), Key::N);
    EXPECT_EQ(menus->OpenedMenuCount(), 1);
    Press(Key::N);
    EXPECT_EQ(menus->OpenedMenuCount(), 1) << "from the keys he first comes back to the other options";
    Press(Key::N);
    EXPECT_EQ(menus->OpenedMenuCount(), 0);
}

TEST_F(OptionsPanel, TheLeftButtonIsBoundOnItsOwnRowOnly) {
    KeyInputKeeper::Init("");
    At<Button>("show keys")->Click();
    RunFrames(1);
    // The left button is both the way to choose a row and a key that can be bound, so the pointer
    // is first moved onto the row. The feed takes pixels, hence the conversion from the row's
    // position.
    const auto click = [](const std::string& command) {
        for (const Ref<KeyInputButton>& row : Scenes::FindAll<KeyInputButton>())
            if (row->command == command)
                InputFeed::MoveMouseTo(InterfaceRoot::Above(*row->Object()).ToPixels(row->Object()->Position()));
        Press(Key::Mouse0);
    };
    click("Reload");
    EXPECT_EQ(KeyInputKeeper::CurrentCommand(), "Reload");
    // A click on another row while Reload waits isn't bound to Reload: the waiting moves on to
    // Jump and Reload keeps R.
    click("Jump");
    EXPECT_TRUE(KeyInputKeeper::IsSetting());
    EXPECT_EQ(KeyInputKeeper::CurrentCommand(), "Jump");
    EXPECT_EQ(KeyInputKeeper::GetKeyCode("Reload"), Key::R);
    // The second click on the waiting row binds the button to it. A key serves one command, so
    // Fire loses it and is left with none.
    click("Jump");
    EXPECT_FALSE(KeyInputKeeper::IsSetting());
    EXPECT_EQ(KeyInputKeeper::GetKeyCode("Jump"), Key::Mouse0);
    EXPECT_EQ(KeyInputKeeper::GetKeyCode("Fire"), Key::None);

    click("Menu");
    click("Menu");
    EXPECT_EQ(KeyInputKeeper::GetKeyCode("Menu"), Key::Tab) << "else each click would close the menu that it opens";

    click("Up");
    Press(Key::Z);
    // The first press of Z has bound it. This one is held down, so that the axis can be read while
    // the key is still pressed.
    InputFeed::Press(Key::Z);
    RunFrames(1);
    EXPECT_EQ(Input::Axis("Vertical"), 1) << "he walks with it at once";
}

TEST_F(OptionsPanel, WhoLosesAKeyToAnotherCommandIsToldThereAndWhenHeLeaves) {
    std::vector<std::string> told;
    Messages::onShow.Add([&](const std::string& text, float) { told.push_back(text); });
    KeyInputKeeper::Init("");
    // Jump takes W from the command that the label calls Forward. In the second round W is already
    // Jump's: the page still says what lacks a key, but leaving it brings no second message.
    for (const Key key : {Key::W, Key::W}) {  // the second time he knows
        At<Button>("show keys")->Click();
        KeyInputKeeper::StartSettingInput("Jump");
        RunFrames(1);
        Press(key);
        EXPECT_EQ(At<Label>("missing keys")->Text(), "Without a key: Forward");
        Press(Key::Escape);
    }
    EXPECT_EQ(told, std::vector<std::string>{"Without a key: Forward"});
}

TEST_F(OptionsPanel, TheUsualKeysComeBackOnceHeSaysYesToThat) {
    KeyInputKeeper::Init("");
    At<Button>("show keys")->Click();
    At<Button>("usual keys")->Click();
    RunFrames(1);
    EXPECT_FALSE(IsAsking()) << "he has none of his own";
    // The string lists commands and their keys in pairs and holds as soon as it is assigned:
    // Reload takes W, and Up goes without.
    PlayerSettings::KeyBindings = "Jump K Reload W";
    EXPECT_EQ(KeyInputKeeper::GetKeyCode("Up"), Key::None);
    At<Button>("usual keys")->Click();
    RunFrames(1);
    // Nothing changes while the question is open. Only the yes brings back W for Up and Space for
    // Jump.
    EXPECT_EQ(KeyInputKeeper::GetKeyCode("Jump"), Key::K);
    Agree();
    EXPECT_EQ(KeyInputKeeper::GetKeyCode("Up"), Key::W);
    EXPECT_EQ(KeyInputKeeper::GetKeyCode("Jump"), Key::Space);
}

TEST_F(OptionsPanel, F11FillsTheScreenAndBack) {
    EXPECT_TRUE(At<CheckBox>("full screen")->Value()) << "as at the first start";
    Press(Key::F11);
    EXPECT_FALSE(At<CheckBox>("full screen")->Value());
    EXPECT_FALSE(Screen::IsFull());
    At<CheckBox>("full screen")->SetValue(true);
    // The screen has to stay full when the settings are read again, which shows that ticking the
    // box also stored the choice.
    StoredSettings::Reload();
    EXPECT_TRUE(Screen::IsFull());
}

TEST_F(OptionsPanel, SmallPartsBlinkAndGiveWayToMenus) {
    Write("Test/parts.xml", R"(<panel>
        <icon name="spark" of="check"><BlinkingSprite delayTime="1 1"/></icon>
        <DeactivateWhenMenuOpen isActiv="true" forDeactivate="hint"/><box name="hint"/>
    </panel>)");
    Copy("Test/parts");
    const Ref<Sprite> spark = At<Sprite>("spark");
    // The options are open, so the hint is hidden until CloseAll below. The spark is looked at
    // after 0.5, 1.1 and 1.6 s in all, and is dark, lit and dark again.
    Run(0.5f);
    EXPECT_EQ(spark->Alpha(), 0);
    EXPECT_FALSE(Scenes::Find("hint"));
    Run(0.6f);
    EXPECT_EQ(spark->Alpha(), 1);
    menus->CloseAll();
    Run(0.5f);
    EXPECT_EQ(spark->Alpha(), 0);
    EXPECT_TRUE(Scenes::Find("hint"));
}

TEST_F(OptionsPanel, FreesTheMouseInABattle) {
    // The mouse is held only while no menu is open and his life isn't over. Three frames give
    // BattleKeys time to notice a change.
    const auto turnsTheView = [] {
        RunFrames(3);
        return Cursor::IsLocked();
    };
    Make()->Add<BattleKeys>();
    EXPECT_FALSE(turnsTheView());
    menus->CloseAll();
    EXPECT_TRUE(turnsTheView());
    Life::Mine().isOver = true;
    EXPECT_FALSE(turnsTheView());
}

TEST_F(LoggedInWorld, SlowBattlesDrawLess) {
    // Plays for 21 s at a steady rate, long enough for one verdict on the speed, and returns the
    // quality that comes of it.
    const auto play = [](double rate) {
        for (double seconds = 0; seconds < 21; seconds += 1 / rate) Frame::Run(1 / rate);
        return PlayerSettings::EffectsQuality.Get();
    };
    PlayerSettings::EffectsQuality = 2;
    const Ref<SceneObject> battle = Make();
    battle->Add<FPSInGameController>();
    EXPECT_EQ(play(15), 1);
    // Ten frames of 2 s each would drag an average far down. They are left out, so the 55 frames a
    // second after them still count as fast enough.
    for (int i = 0; i < 10; i++) Frame::Run(2);
    EXPECT_EQ(play(55), 1) << "hitches don't count";
    // Saving battery caps the rate at 30, and 29 of 30 is good. Without the cap the same 29 is
    // about half of 60, and the quality falls to 0.
    PlayerSettings::EcoBattary = true;
    EXPECT_EQ(play(29), 1);
    PlayerSettings::EcoBattary = false;
    EXPECT_EQ(play(29), 0) << "half as many as could be";
    EXPECT_EQ(Screen::WorldScale(), 1);
    // The effects can't sink any lower, so the next slow stretch takes the sharpness of the world
    // instead. That holds for this battle only and is neither shown in the options nor stored.
    play(15);
    EXPECT_LT(Screen::WorldScale(), 1);
    EXPECT_EQ(PlayerSettings::ScreenResolution, 1) << "as the options say";
    EXPECT_FALSE(StoredSettings::Protected().All().contains("ScreenResolution")) << "the game may end in this battle";
    battle->DestroyNow();
    EXPECT_EQ(Screen::WorldScale(), 1) << "what comes after it is as sharp as he has chosen";

    Make()->Add<FPSInGameController>();
    play(15);
    // He chooses a resolution himself during the battle. From then on slowness no longer lowers
    // the scale.
    PlayerSettings::ScreenResolution = 0;
    play(15);
    EXPECT_EQ(Screen::WorldScale(), 1) << "he wants it so";
}

TEST_F(LoggedInWorld, WhoStopsSavingBatteryInABattleKeepsHisEffects) {
    const auto play = [](double rate, double seconds) {
        for (double gone = 0; gone < seconds; gone += 1 / rate) Frame::Run(1 / rate);
    };
    PlayerSettings::EffectsQuality = 2;
    PlayerSettings::EcoBattary = true;
    Make()->Add<FPSInGameController>();
    // The 30 frames a second are right while battery is saved. They must not be held against him
    // once the cap is gone and the same battle runs at 60.
    play(30, 15);
    PlayerSettings::EcoBattary = false;
    play(60, 21);
    EXPECT_EQ(PlayerSettings::EffectsQuality, 2);
}
