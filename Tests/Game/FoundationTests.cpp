/*
 * Checks the small services and helpers that the game stands on: components of which there is one,
 * counters that run at a date, configuration, values of items, stored settings and the language. A
 * test sets up static state such as the configuration or the server's time, calls the helper and
 * reads the result, and runs frames by hand where an effect needs them. Counters adds a record of
 * the actions that ran and a way to move the server's clock. As events, options and input outlive
 * a single test, those changed here are put back at the end.
 */
#include <gmock/gmock.h>

#include <ctime>

#include "DateManager.h"
#include "Engine/Data/Localization.h"
#include "Engine/Input/Input.h"
#include "Engine/Interface/Label.h"
#include "Engine/Interface/Slider.h"
#include "Engine/Program/Options.h"
#include "Events.h"
#include "Extenders.h"
#include "GameWorld.h"
#include "Garage.h"
#include "LanguageInitializer.h"
#include "LevelLoader.h"
#include "Life.h"
#include "PlayerSettings.h"
#include "PrefsControl.h"
#include "PropManager.h"
#include "UserData.h"
#include "Utils.h"

using testing::ElementsAre;

struct Foundation : GameWorld {};

// --- Services

class Kettle : public SingletonComponent<Kettle> {
public:
    int cups = 0;

private:
    // What is described here can be set from a scene file, as cups="3" is further down.
    DESCRIBE(Kettle, (SingletonComponent<Kettle>), (cups))
};

TEST_F(Foundation, AServiceIsMadeOnceAndNeverAgain) {
    const Ref<Kettle> made = Kettle::Instance();
    EXPECT_EQ(made->Object()->Name(), "Kettle");
    EXPECT_EQ(Kettle::Instance(), made);
    // After this Instance() gives null instead of making another one, so whoever asks late has to
    // expect that.
    made->Object()->DestroyNow();
    EXPECT_FALSE(Kettle::Instance());
    EXPECT_TRUE(Kettle::Destroyed());

    const Ref<Kettle> later = Make("Later")->Add<Kettle>();
    RunFrames(1);
    EXPECT_EQ(Kettle::Instance(), later) << "one that comes with a later scene takes its place";
}

TEST_F(Foundation, OfSeveralServicesTheFirstOneStays) {
    const Ref<Kettle> first = Make("First")->Add<Kettle>();
    Make("Second")->Add<Kettle>();
    Make("Third")->Add<Kettle>();
    EXPECT_EQ(Kettle::Instance(), first);
    // The surplus ones go together with their objects, which takes a frame.
    RunFrames(1);
    EXPECT_FALSE(Scenes::Find("Second"));
    EXPECT_EQ(Kettle::Instance(), first);
}

TEST_F(Foundation, APersistentServiceOutlivesItsSceneAndEndsItsCopies) {
    Write("Scenes/Test/Kettles.xml",
        R"(<scene><object name="Kettle"><Kettle Persistent="true" cups="3"/></object></scene>)");
    // The first scene brings 3 cups, which become 4. The copy in the second scene has 3 again but
    // ends itself, so the one kept goes from 4 to 5; had the copy won, there would be 4.
    for (int i = 0; i < 2; i++) {
        Scenes::Load("Scenes/Test/Kettles");
        RunFrames(3);
        Kettle::Instance()->cups++;
    }
    EXPECT_EQ(Kettle::Instance()->cups, 5);
    EXPECT_EQ(Scenes::FindAll<Kettle>().size(), 1u);
}

// --- Counters

struct Counters : GameWorld {
    Ref<DateManager> manager = DateManager::Instance();
    // The names of the actions in the order in which they ran.
    std::vector<std::string> done;
    DateManager::Action Do(const std::string& name) {
        // The name is copied into the action, because the argument may be gone when the counter
        // runs.
        return [this, name] { done.push_back(name); };
    }
    void PassTime(double seconds) {
        // Moves the server's clock and has the counters looked at right away, so no real time
        // needs to pass.
        GetServerDateTime::dtm = GetServerDateTime::dtm + TimeSpan::FromSeconds(seconds);
        manager->CheckCountersImidiately();
    }
};

TEST_F(Counters, RunOnceTheirDateHasPassed) {
    manager->SetTimeCounter(10, Do("a"));
    manager->SetTimeCounter(10, Do("b"));
    PassTime(10);
    EXPECT_THAT(done, ElementsAre()) << "the very second is not past yet";
    PassTime(1);
    // Of counters with the same date the one set last runs first.
    EXPECT_THAT(done, ElementsAre("b", "a"));
    PassTime(100);
    // A counter that has run is gone, so more time brings nothing new.
    EXPECT_EQ(done.size(), 2u);
}

TEST_F(Counters, ThereIsOneOfEachKindWhichMaySetItselfAnew) {
    const DateTime soon = GetServerDateTime::dtm + TimeSpan::FromSeconds(5);
    manager->SetTimeCounter(TimeCounterType::KorBaff, soon, Do("old"));
    // The kind is the key, so this replaces "old". The action sets its own kind again while it
    // runs, and that new counter must survive the end of the old one.
    manager->SetTimeCounter(TimeCounterType::KorBaff, soon, [&] {
        done.push_back("new");
        manager->SetTimeCounter(TimeCounterType::KorBaff, soon + TimeSpan::FromSeconds(60), Do("again"));
    });
    // After 6 seconds the date at 5 is past and "new" runs. The next date is at 65, and the clock
    // then stands at 66.
    PassTime(6);
    PassTime(60);
    EXPECT_THAT(done, ElementsAre("new", "again"));
}

TEST_F(Counters, WaitForTheGarage) {
    // The last argument holds the action back until the garage is there, even though its date
    // passes before.
    manager->SetTimeCounter(1, Do("reward"), true);
    PassTime(2);
    EXPECT_TRUE(done.empty());
    Write("Scenes/Test/GaragePlayer.xml", "<scene/>");
    Scenes::Load("Scenes/Test/GaragePlayer");
    RunFrames(3);
    EXPECT_THAT(done, ElementsAre("reward"));
    // In the garage there is nothing to wait for, so the action runs within Add itself.
    GarageActions::Add(Do("now"));
    EXPECT_EQ(done.back(), "now");
}

TEST_F(Counters, AreWrittenOnLabels) {
    const Ref<Label> label = Make("Time")->Add<Label>();
    // Hours go on beyond a day: 27 hours, 4 minutes and 5 seconds are written as 27:04:05, not as
    // a day and 3 hours.
    manager->SetTimeCounter(
        TimeCounterType::OfferSale, GetServerDateTime::dtm + TimeSpan::FromSeconds(27 * 3600 + 4 * 60 + 5), {});
    manager->WriteTimerOnLabel(label, TimeCounterType::OfferSale);
    EXPECT_EQ(label->Text(), "27:04:05");
    GetServerDateTime::dtm = GetServerDateTime::dtm + TimeSpan::FromDays(2);
    // The label follows as time runs, so a little more than a second is given to it. Once the date
    // is past, its object is switched off.
    Run(1.1);
    EXPECT_FALSE(label->Object()->OwnActive());
}

// --- Configuration and tables

TEST_F(Foundation, TheConfigurationIsFlat) {
    ConfigLoader::Table table;
    ASSERT_TRUE(ConfigLoader::CreateTable(
        "<all><a>1</a><group><b><!-- x -->2<!-- y -->3</b><a/></group><x:a>4</x:a></all>", table));
    // Only the innermost elements get an entry, so neither all nor group has one. Comments drop
    // out and the text around them is joined to 23. The prefix x: is dropped, so there are three
    // called a: the first keeps its name, the others become a_0 and a_1.
    EXPECT_EQ(table, (ConfigLoader::Table{{"a", "1"}, {"b", "23"}, {"a_0", ""}, {"a_1", "4"}}));
    // A page that comes instead of the configuration, and isn't even closed, must be refused.
    EXPECT_FALSE(ConfigLoader::CreateTable("<html><body>Welcome to the hotel", table));

    std::string many = "<all><a_7>x</a_7>";
    // The name a_7 is taken already and must be skipped: the 20'000 elements become a, a_0 to a_6
    // and a_8 to a_19999. Trying the numbers from 0 for each of them would take about 200 million
    // lookups.
    for (int i = 0; i < 20'000; i++) many += "<a/>";
    const std::clock_t begin = std::clock();
    table.clear();
    ASSERT_TRUE(ConfigLoader::CreateTable(many + "</all>", table));
    EXPECT_EQ(table.size(), 20'001u);
    EXPECT_EQ(table["a_7"], "x");
    EXPECT_TRUE(table.contains("a_19999"));
    EXPECT_LT(std::clock() - begin, 5 * CLOCKS_PER_SEC) << "each is counted from the first";
}

TEST_F(Foundation, ConfigurationValuesNeverFail) {
    ConfigLoader::ConfigData = {
        {"letters", "abc"},
        {"blanks", " 42 "},
        {"fraction", "4.5"},
        {"empty", ""},
        {"commaAndroid", "0,5"},
        {"onAndroid", "1"},
        {"wordAndroid", "true"},
        {"TierListAndroid", "0,10,x,20,30"},
    };
    // What is no whole number gives the default, blanks around one don't matter, and an empty
    // value counts as 0 and not as the default.
    EXPECT_EQ(PropManager::GetConfigInt("letters", 7), 7);
    EXPECT_EQ(PropManager::GetConfigInt("blanks", 7), 42);
    EXPECT_EQ(PropManager::GetConfigInt("fraction", 7), 7);
    EXPECT_EQ(PropManager::GetConfigInt("empty", 7), 0);
    // The key is found with the platform's name behind it. The comma is dropped and doesn't
    // divide, so 0,5 is read as 05.
    EXPECT_EQ(PropManager::GetConfigFloat("comma"), 5);
    EXPECT_TRUE(PropManager::GetConfigBool("on"));
    // Only 1 is known to mean yes here; the word true doesn't.
    EXPECT_FALSE(PropManager::GetConfigBool("word"));
    EXPECT_TRUE(TakeErrors().empty());
    EXPECT_EQ(PropManager::GetConfigIntByPlatform("blanks"), 0) << "the bare key is not that of the platform";
    EXPECT_THAT(TakeErrors(), ElementsAre("Can't find configuration key:blanks"));

    UserData::Level = 12;
    // The tier is the number of bounds that the level has reached, and x is passed over: 25 has
    // reached 0, 10 and 20 and is in tier 3. A level of -1 stands for the player's own, here 12,
    // which has reached 0 and 10.
    for (const auto& [level, tier] : std::map<int, int>{{-1, 2}, {0, 1}, {5, 1}, {10, 2}, {25, 3}, {30, 4}, {99, 4}})
        EXPECT_EQ(PropManager::GetTier(level), tier) << level;
}

TEST_F(Foundation, ValuesOfItemsGrowWithTheirLevel) {
    ASSERT_TRUE(GameData::Load(R"({"PlayerGuns":{"Weapon_1":{"Damage":"10\n12.5\nnone","Slot":1}}})"));
    const auto damage = [](int level) { return PropManager::GameDataGetProperty("Weapon_1", "Damage", level); };
    // Each line of the value belongs to one level, counted from 0. A line that is no number gives
    // 0, as does a level beyond the last line.
    EXPECT_THAT((std::vector{damage(0), damage(1), damage(2), damage(9)}), ElementsAre(10, 12.5f, 0, 0));
    // A property that the item lacks reads as "none", and a number of an unknown item as 0.
    EXPECT_EQ(PropManager::GameDataGetString("Weapon_1", "Name"), "none");
    EXPECT_EQ(PropManager::GameDataGetInt("Weapon_2", "Slot"), 0);
}

// --- The rest

TEST_F(Foundation, HealthIsToldWhenItChanges) {
    int told = 0;
    // The health is set before anybody listens, so that setting 50 once more is no change.
    Life::Mine().SetHealth(50);
    Events::onHealthChanged.Add([&] { told++; });
    Life::Mine().SetHealth(50);
    Life::Mine().SetHealth(49.5f);
    EXPECT_EQ(told, 1);
    // The handler refers to a local variable and must not outlive it.
    Events::onHealthChanged.Clear();
}

TEST_F(Foundation, StoredDatesThatCantBeReadBecomeTheServersTime) {
    // The helper expects underscores throughout, so this date can't be read. The server's time
    // takes its place in the settings too, and a key that was never set is filled in the same way,
    // by the second helper in its own format.
    StoredSettings::Protected().Set("start", "2024-01-01 10:00:00");
    EXPECT_EQ(PropManager::GetTimeFromPrefs("start"), GetServerDateTime::dtm);
    EXPECT_EQ(StoredSettings::Protected().Get("start", ""), "2024_03_05_12_00_00");
    EXPECT_EQ(PropManager::GetTimeFromPrefsSQL("other"), GetServerDateTime::dtm);
    EXPECT_EQ(StoredSettings::Protected().Get("other", ""), "2024-03-05 12:00:00");
}

TEST_F(Foundation, SmallHelpersKeepTheirRules) {
    // Of two numbers the first one counts; the two names below yield none that can be used and
    // give 1.
    EXPECT_EQ(Utils::GetIdFromUglyName("Weapon_12_34"), 12);
    EXPECT_EQ(Utils::GetIdFromUglyName("skin"), 1);
    EXPECT_EQ(Utils::GetIdFromUglyName("x99999"), 1);
    // Colour tags and [-] go, while empty brackets and one left open stay as text.
    EXPECT_EQ(StringExtender::CleanBBCode("[ff0000]An[]na[-]["), "An[]na[");
    EXPECT_EQ(StringExtender::CleanName("[ff0000]Ann[-][1]"), "Ann[1]");
    EXPECT_EQ(StringExtender::CleanName("Ann[ff0000]"), "Ann");
    EXPECT_EQ(StringExtender::CleanName("\n\n\nAnn"), "Ann");
    EXPECT_EQ(ToEnum<TimeCounterType>("\"korbaff\""), TimeCounterType::KorBaff);
    EXPECT_EQ(MinBy(std::vector{3, 1, 2}, [](int value) { return std::optional(value); }), 1);
    // The lower bound belongs to the range, the upper one doesn't.
    EXPECT_TRUE(IntExtender::InRange(5, 5, 10));
    EXPECT_FALSE(IntExtender::InRange(10, 5, 10));
}

TEST_F(Foundation, ALayerIsSetButForThoseExcluded) {
    const auto top = Make("Top"), kept = Make("Kept", top), below = Make("Below", kept), other = Make("Other", top);
    // An excluded object keeps its layer and so does all below it, which is why Below stays at 0.
    // The object at the top is the exception: its own layer stays, but its children are still
    // visited, and Other gets 8.
    PropManager::SetLayerRecursively(top, 8, {"Top", "Kept"});
    EXPECT_THAT((std::vector{top->Layer(), kept->Layer(), below->Layer(), other->Layer()}), ElementsAre(0, 0, 0, 8));
    PropManager::DestroyAllChildren(top);
    EXPECT_EQ(top->ChildCount(), 0);
}

TEST_F(Foundation, TheGarageIsLoadedOnceForEachWish) {
    int loads = 0;
    LevelLoader::OnLevelChanging.Add([&] { loads++; });
    LevelLoader::LoadLevel("GaragePlayer");
    LevelLoader::LoadLevel("GaragePlayer");
    // The second wish doesn't start while the first is under way. It isn't lost either: it is
    // carried out within the frames that follow, which brings the count to 2.
    EXPECT_EQ(loads, 1);
    RunFrames(20);
    EXPECT_EQ(loads, 2);
    EXPECT_TRUE(Garage::IsHere());
    LevelLoader::OnLevelChanging.Clear();
}

TEST_F(Foundation, AnOptionIsStoredUnderItsOldNameAndFollowedAtOnce) {
    // This has to be stored before the panel is made, because the slider takes its value from
    // there.
    StoredSettings::Protected().Set("SoundsF", 0.5f);
    Copy("UI/Menu/Panel_Options");
    RunFrames(1);
    const auto volume = Scenes::Find("volume")->Get<Slider>();
    EXPECT_EQ(volume->Value(), 0.5f);
    volume->SetValue(0.25f);
    EXPECT_EQ(StoredSettings::Protected().Get("SoundsF", 1.f), 0.25f);
    EXPECT_EQ(Sounds::Volume(), 0.25f);
    PrefsControl::SetDefaultSettings();
    EXPECT_EQ(volume->Value(), 1);
    EXPECT_TRUE(PlayerSettings::AutoFire);
}

TEST_F(Foundation, KeepsTheLanguageOfTheFirstStart) {
    const auto begins = [](const std::string& system, const std::string& named = "") {
        Options::Read({"--set", "SystemLanguage=" + system});
        // Names the language for this start alone, which is not the same as storing it.
        if (!named.empty()) StoredSettings::Give("Language", named);
        LanguageInitializer::Initialize();
        return Localization::Language();
    };
    EXPECT_EQ(begins("English", "Russian"), "Русский");
    EXPECT_FALSE(StoredSettings::Protected().All().contains("Language")) << "it was named for that run";
    // Takes the named language away again, so that the next start is a first one.
    StoredSettings::Protected().Delete("Language");
    // A system in Ukrainian gets Russian. That is kept, so the next start stays with it although
    // the system is English by then.
    EXPECT_EQ(begins("Ukrainian"), "Русский");
    EXPECT_EQ(begins("English"), "Русский");
    for (const char* const named : {"English", "Klingon"}) EXPECT_EQ(begins("English", named), "English");
    // The languages named above were for their own runs, and the stored one has stayed as it was.
    EXPECT_EQ(StoredSettings::Protected().All().at("Language"), StoredSettings::Value(std::string("Русский")));
    // Options outlive the test, so the language of the system is cleared.
    Options::Read({"--set", "SystemLanguage="});
}

TEST_F(Foundation, HelpsThumbsUntilTheyRefuse) {
    PrefsControl::SetupBasePrefs();
    EXPECT_FALSE(PlayerSettings::AutoAim) << "a mouse needs no help";
    Input::SetPhoneLike(true);
    PrefsControl::SetupBasePrefs();
    EXPECT_TRUE(PlayerSettings::AutoAim && PlayerSettings::AutoFire);
    EXPECT_FALSE(StoredSettings::Protected().All().contains("AutoFire")) << "the next time he may have a mouse";
    // A choice by the player himself is kept, and the set-up that follows must not switch the help
    // on again.
    PlayerSettings::AutoAim = false;
    PrefsControl::SetupBasePrefs();
    EXPECT_FALSE(PlayerSettings::AutoAim);
    Input::SetPhoneLike(false);
}
