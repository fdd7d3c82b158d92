/*
 * Tries the developers' console and the small helpers around it. Most tests open the console's
 * scene, type into its fields, call what its buttons would call and then read the player's data or
 * the stored settings. TestParams::IsDevelopment decides whether any of this may have an effect,
 * so several tests do the same thing with it off and on. The flag is static, and so is the data of
 * the player, which is why the fixture sets the level and the name anew.
 */
#include "AdvertisingAids.h"
#include "Ammo.h"
#include "DevConsole_Tweaks.h"
#include "Engine/Input/InputFeed.h"
#include "Engine/Interface/Touches.h"
#include "GameWorld.h"
#include "LevelController.h"
#include "Life.h"
#include "MenuController.h"
#include "Messages.h"
#include "ObjectTrees.h"
#include "PlayerSpeedController.h"
#include "QBRgarageManager.h"
#include "QuestionPanel.h"
#include "TestAids.h"
#include "TestParams.h"
#include "UI_Console.h"
#include "UserData.h"
#include "UserSkins.h"
#include "WeaponData.h"

// Loads a table of just three levels. The tests count on that: level 4 doesn't exist, and level 2
// brings 20 coins.
struct Console : LoggedInWorld {
    Console() {
        LevelController::Load(
            R"([{"lvl":1,"exp":0},{"lvl":2,"exp":5,"coins":20,"gems":1},{"lvl":3,"exp":50,"coins":25}])");
        UserData::Level = 1;
        UserData::Name = "Anna";
        QBRgarageManager::SetNameEntered(true);
    }
    // The flag is set before the scene loads, and the frames after it let the scene's objects
    // start.
    static void Open() {
        TestParams::IsDevelopment = true;
        Scenes::Load("DevConsole");
        RunFrames(3);
    }
    // Looks for the input below "pads" and sets its text, as if typed. Nothing is applied until a
    // method of Tweaks is called.
    static void Type(const std::string& input, const std::string& value) {
        ObjectTrees::FindTransform(Scenes::Find("pads"), input)->Get<TextInput>()->SetValue(value);
    }
    static Ref<DevConsole_Tweaks> Tweaks() { return Scenes::FindFirst<DevConsole_Tweaks>(); }
};

TEST_F(Console, OnlyADevelopmentRunLeadsThere) {
    // The plain run comes first, so nothing from the development run can help it. The flag is
    // written as "0" or "1", and the warm-up time is taken over only with the latter.
    for (const bool isOn : {false, true}) {
        Options::Read({"--set", "Development=" + std::to_string(isOn), "--set", "WarmUpTime=5"});
        Make("Development")->Add<TestParams>();
        EXPECT_EQ(TestParams::WarmUpTime, isOn ? 5 : 0);
        Scenes::Load("GaragePlayer");
        RunFrames(5);
        const Ref<SceneObject> button = Scenes::Find("console");
        ASSERT_EQ(button && button->IsActive(), isOn);
        if (isOn) Touches::Click(*button);
        RunFrames(5);
    }
    EXPECT_EQ(Scenes::Active().Name(), "DevConsole");
    // Held for one frame and then released, Escape leads from the console back to the garage.
    InputFeed::Press(Key::Escape);
    RunFrames(1);
    InputFeed::Release(Key::Escape);
    RunFrames(10);
    EXPECT_EQ(Scenes::Active().Name(), "GaragePlayer");
}

TEST_F(Console, ChangesWhatThePlayerHasAndTheDay) {
    Open();
    Type("coins", "1200");
    Tweaks()->SetCoins();
    EXPECT_EQ(Currency::Coins->GetUserBalance(), 1200);
    // Far above 2147483647, the largest 32-bit integer. The input is refused as a whole, so the
    // old balance stays.
    Type("coins", "99999999999");
    Tweaks()->SetCoins();
    EXPECT_EQ(Currency::Coins->GetUserBalance(), 1200);

    // The console is still open, so the setter itself has to look at the flag.
    TestParams::IsDevelopment = false;
    Type("coins", "5000");
    Tweaks()->SetCoins();
    EXPECT_EQ(Currency::Coins->GetUserBalance(), 1200) << "no development run";
    TestParams::IsDevelopment = true;

    UserData::Score = 7;
    // A level outside the table changes neither the level nor the score. A valid one sets both,
    // and the score starts again at 0.
    Type("level", "4");
    Tweaks()->SetLevel();
    EXPECT_EQ(UserData::Level, 1) << "there is no such level";
    EXPECT_EQ(UserData::Score, 7);
    Type("level", "3");
    Tweaks()->SetLevel();
    EXPECT_EQ(UserData::Level, 3);
    EXPECT_EQ(UserData::Score, 0);

    GetServerDateTime::dtm = *DateTime::Of(2024, 2, 20, 14, 35);
    // 2023 had no 29 February, so the clock stays on the 20th and isn't marked as a test time.
    Type("day", "29");
    Type("month", "2");
    Type("year", "2023");
    Tweaks()->SetTestTime();
    EXPECT_EQ(GetServerDateTime::dtm.Day(), 20);
    EXPECT_FALSE(GetServerDateTime::test);
    // Only the date is replaced. The hour of 14:35 is kept and is written as 14:00:00.
    Type("day", "1");
    Type("month", "3");
    Type("year", "2024");
    Tweaks()->SetTestTime();
    EXPECT_EQ(GetServerDateTime::DateForSQL(), "2024-03-01 14:00:00");
}

TEST_F(Console, ShowsOnePadAndEachLevel) {
    Open();
    const Ref<UI_Console> console = Scenes::FindFirst<UI_Console>();
    // Pressed twice on purpose: the pad must stay open, and the table must still have three rows,
    // not six.
    Touches::Click(*Scenes::Find("levels"));
    Touches::Click(*Scenes::Find("levels"));
    RunFrames(1);
    for (int pad = 0; pad < 6; pad++) EXPECT_EQ(console->Object()->Child(pad)->IsActive(), pad == 5);
    const Ref<SceneObject> table = Scenes::Find("table");
    ASSERT_EQ(table->ChildCount(), 3);
    // The second row is level 2, and its third label shows the coins.
    EXPECT_EQ(table->Child(1)->GetAllBelow<Label>()[2]->Text(), "20");
}

TEST_F(Console, ForgetsSettingsOnlyAfterAQuestion) {
    StoredSettings::Protected().Set("AHint", 1);
    Open();
    // This only asks. The hint is still stored until the question is answered with yes.
    Scenes::FindFirst<UI_Console>()->CreateNewAccount();
    RunFrames(2);
    EXPECT_TRUE(StoredSettings::Protected().Has("AHint"));
    ASSERT_TRUE(MenuController::IsAnyOpened());
    Scenes::FindFirst<QuestionPanel>()->OnPressYes();
    EXPECT_FALSE(StoredSettings::Protected().Has("AHint"));
}

TEST_F(Console, CommandsHelpOnlyDevelopers) {
    GameData::Load(R"({"Guns":{"Weapon_23":{"Slot":"3","AmmoClip":"5","AmmoAtStart":"12"}}})");
    Write("Test/me.xml", "<object><DeveloperCommands/></object>");
    Life::Mine().body = Copy("Test/me");
    WeaponData::Instance().currentWeapons[3] = "Weapon_23";
    PlayerSpeedController::SetMod(SpeedMods::SCOPE, 0.5f);
    std::string said;
    Messages::onShow.Add([&](const std::string& text, float) { said = text; });
    // Off comes first, because what the commands give would still be there afterwards.
    for (const bool isOn : {false, true}) {
        TestParams::IsDevelopment = isOn;
        for (const char* const command : {"AddAmo", "PrintSpeedInfo", "SetupGender"})
            Life::Mine().body->Call(command, {});
        // One full clip is 5, as the weapon's data say.
        EXPECT_EQ(Ammo::clipCounts["Weapon_23"], isOn ? 5 : 0);
        // The base speed times each factor: 6 * 1 * 0.5 = 3.
        EXPECT_EQ(said, isOn ? "6 * JELASTIC 1 * SCOPE 0.5 = 3" : "");
        // Either of the two skins will do.
        EXPECT_EQ(UserSkins::Has("skin1") || UserSkins::Has("skin3"), isOn);
    }
}

TEST_F(Console, HelpersOfDevelopersDoWhatTheySay) {
    const Ref<SceneObject> ship = Make("Ship");
    ship->Add<StarshipControl>();
    ship->Add<Test_rotate>();
    // One second of W moves the ship about 10 units forward, and one second of the arrow turns it
    // by about 50 degrees. The tolerances allow for whole frames.
    InputFeed::Press(Key::W);
    Run(1);
    InputFeed::Release(Key::W);
    EXPECT_NEAR(ship->Position().z, 10, 0.5);
    InputFeed::Press(Key::LeftArrow);
    Run(1);
    InputFeed::Release(Key::LeftArrow);
    EXPECT_NEAR(ship->Rotation().EulerAngles().y, 50, 3);

    const Ref<TestPerfomance> rocket = ship->Add<TestPerfomance>();
    rocket->go();
    const Ref<SceneObject> made = Scenes::Find("Rocket(Clone)");
    // Each call turns the rocket over: on with the first, off with the second.
    rocket->active();
    EXPECT_TRUE(made->IsActive());
    rocket->active();
    EXPECT_FALSE(made->IsActive());

    const Ref<Label> label = Make("Label")->Add<Label>();
    label->Object()->Add<Temp_label>();
    StoredSettings::Protected().Set("OfferLimit", 3);
    StoredSettings::Protected().Set("FreeRespawnPlayer", 1);
    // Two buttons must not undo each other. The fallback of 7 shows that a 0 is really stored and
    // that the entry wasn't just deleted.
    for (int i = 0; i < 2; i++) Make("Button")->Add<ViewVideoButton>();
    EXPECT_EQ(StoredSettings::Protected().Get("FreeRespawnPlayer", 7), 0);
    RunFrames(2);
    // Settings that are missing are named as such instead of being left out.
    EXPECT_EQ(label->Text(),
        "OfferHistory: There is no OfferHistory\nOfferState: There is no OfferState\nOfferLimit: 3\nOfferStart: There is no OfferStart");

    std::vector<std::string> logged;
    const int listener = Log::Listen([&](Log::Kind, const std::string& line) { logged.push_back(line); });
    Write("Test/search.xml", R"(<object><mrTolvan findText="options.music"/></object>)");
    Copy("Test/search");
    // Ends before the ASSERT, which leaves the test when it fails, so the listener can't write to
    // a vector that is gone.
    Log::StopListening(listener);
    ASSERT_EQ(logged.size(), 4u);
    // The text is split at the dot, into "options" and "music".
    EXPECT_EQ(logged[1], "2") << "pieces";

    ship->Add<Test2>()->Do();
    RunFrames(1);
    EXPECT_TRUE(ship->Get<BlinkWhileAction>());

    Write("Test/gun.xml",
        R"(<object><Model path="rifle"/><ClipPlayer><clips name="shoot" clip="crab/run"/></ClipPlayer><Particles effect="sparks" playAtOnce="false"/>
        <VfxTesting anm="." gm="."/></object>)");
    const Ref<SceneObject> gun = Copy("Test/gun");
    const auto light = [&] { return gun->Get<Model>()->SharedMaterial().GetFloat("_VfxValue"); };
    // The light rises while the shot plays: about 0.5 after a quarter of a second, and back at 0
    // another 0.3 seconds later.
    InputFeed::Press(Key::V);
    Run(0.25);
    InputFeed::Release(Key::V);
    EXPECT_NEAR(light(), 0.5, 0.05);
    EXPECT_TRUE(gun->Get<ClipPlayer>()->Plays("shoot"));
    Run(0.3);
    EXPECT_EQ(light(), 0);

    // Stored before the list is made, so the list has to start with it and not with its first
    // item. A new choice is stored by SetAd.
    StoredSettings::Protected().Set("CurrentAd", "Second");
    Write("Test/list.xml", R"(<panel><Choice items="First|Second"><SelectVideoAdConsole/></Choice></panel>)");
    const Ref<SceneObject> list = Copy("Test/list");
    EXPECT_EQ(list->GetBelow<DropDown>()->Value(), "Second");
    list->GetBelow<DropDown>()->SetValue("First");
    list->GetBelow<SelectVideoAdConsole>()->SetAd();
    EXPECT_EQ(StoredSettings::Protected().Get("CurrentAd", ""), "First");
}
