/*
 * These tests send values out as JSON, text, packed bytes or settings files and check that the
 * same values come back, and that bad input is refused without harm to what was there before. The
 * JSON part works on small described records, written and read by way of their DESCRIBE lists. The
 * settings part writes through the stores, damages or swaps the files behind them, and calls
 * StoredSettings::Reload, which plays the part of a restart. Stores are shared between calls, so
 * the order of Set, Write and Reload within a test matters.
 */
#include <barrier>
#include <ctime>
#include <thread>

#include "Engine/Data/Bytes.h"
#include "Engine/Data/Files.h"
#include "Engine/Data/GameData.h"
#include "Engine/Data/Json.h"
#include "Engine/Data/LostSettings.h"
#include "Engine/Data/StoredSettings.h"
#include "Engine/Data/Xml.h"
#include "Engine/Text/DateTime.h"
#include "Engine/Text/Guid.h"
#include "Engine/Text/Text.h"
#include "Tests/World.h"

namespace {
    // The values differ from the positions 0 and 1, so a test can tell that JSON carries the
    // number: Calm is written as 3, and 7 is read as Angry.
    enum class Mood : uint8_t { Calm = 3, Angry = 7 };
    DESCRIBE_ENUM(Mood, (Calm, Angry))

    struct Quest {
        int progress = 0;
        virtual ~Quest() = default;
        DESCRIBE(Quest, (), (progress))
    };
    struct WinQuest : Quest {
        int mode = 0;
        // Gives WinQuest a longer name in JSON and passes other names through unchanged.
        static std::string NameInJson(const std::string& name) { return name == "WinQuest" ? "WinQuest, Game" : name; }
        DESCRIBE(WinQuest, (Quest), (mode))
    };
    struct Quests {
        std::vector<std::shared_ptr<Quest>> all;
        DESCRIBE(Quests, (), (all))
    };

    struct Animal {
        // Sixteen bits hold at most 32767, which is why the Id 70000 further down must be refused.
        int16_t Id = 0;
        DESCRIBE(Animal, (), (Id))
    };
    struct Dog : Animal {
        Mood mood = Mood::Calm;
        float weight = 1;
        // It starts with two elements, so a test can see that a list the JSON doesn't mention
        // keeps its content.
        std::vector<uint8_t> legs{1, 2};
        std::optional<int> chip;
        std::optional<std::string> name;
        DateTime born;
        // The keys are deliberately unsorted: they become the names of a JSON object and must keep
        // the order b, a.
        std::vector<std::pair<std::string, std::string>> notes{{"b", "1"}, {"a", "2"}};
        DESCRIBE(Dog, (Animal), (mood, weight, legs, chip, name, born, notes))
    };
}

TEST(JsonTests, RecordsAreWrittenInOrderAndReadByName) {
    Dog dog;
    dog.Id = 5;
    // As a double this float would be about 0.10000000149; the writer has to find the short form
    // that still reads back as the same float.
    dog.weight = 0.1f;
    // Without basesFirst the members of the class itself come first and those of its base last, so
    // Id ends the text. Empty optionals become null.
    EXPECT_EQ(Json::Write(dog),
        R"({"mood":3,"weight":0.1,"legs":[1,2],"chip":null,"name":null,"born":"0001-01-01T00:00:00","notes":{"b":"1","a":"2"},"Id":5})");
    // A float without a fraction still gets ".0", so it can be told from a whole number.
    dog.weight = 1;
    EXPECT_NE(Json::Write(dog).find("\"weight\":1.0,"), std::string::npos);

    std::string mistake;
    // The unknown member is skipped, its nested content included, and members that aren't named
    // keep what they had.
    ASSERT_TRUE(
        Json::Read(R"({"unknown":[{}],"Id":7,"mood":7,"chip":4,"born":"2024-03-05T17:04:09.5Z"})", dog, &mistake))
        << mistake;
    EXPECT_EQ(dog.Id, 7);
    EXPECT_EQ(dog.mood, Mood::Angry);
    EXPECT_EQ(dog.chip, 4);
    EXPECT_EQ(dog.legs.size(), 2u);
    EXPECT_EQ(dog.born.Print("HH:mm:ss.fffffff"), "17:04:09.5000000");

    const std::string deep = std::string(200, '[') + std::string(200, ']');
    // Reading is all or nothing for Id: in the text with "Id":8 the first member is good and the
    // date is not, yet Id must stay 7. The numbers each break one range: 70000 that of int16_t,
    // 256 that of the byte under Mood, 1e999 that of a double, and 1e99 fits a double but no
    // float.
    for (const std::string bad : {"", "{", "[1]", R"({"Id":"x"})", R"({"Id":8,"born":"soon"})", R"({"Id":70000})",
             R"({"mood":256})", R"({"weight":1e999})", R"({"weight":1e99})", deep.c_str()}) {
        EXPECT_FALSE(Json::Read(bad, dog, &mistake)) << bad;
        EXPECT_EQ(dog.Id, 7);
        EXPECT_FALSE(mistake.empty());
    }
}

TEST(JsonTests, ClassesAreNamedWhereTheyDiffer) {
    Quests quests;
    quests.all = {std::make_shared<Quest>(), std::make_shared<WinQuest>(), nullptr};
    const JsonForm form{.types = true, .basesFirst = true};
    const std::string text = Json::Write(quests, form);
    // A type is named just where the object's class differs from the declared Quest, so the plain
    // Quest has no $type. An empty pointer keeps its place as null, and basesFirst puts progress
    // before mode.
    EXPECT_EQ(text, R"({"all":[{"progress":0},{"$type":"WinQuest, Game","progress":0,"mode":0},null]})");

    Quests read;
    std::string mistake;
    // What follows the comma doesn't count when reading, so a name with another ending finds the
    // same class.
    for (const char* known : {"WinQuest", "WinQuest, Game", "WinQuest, Another"}) {
        ASSERT_TRUE(Json::Read(R"({"all":[{"$type":")" + std::string(known) + R"(","mode":7}]})", read, &mistake, form))
            << mistake;
        EXPECT_EQ(std::dynamic_pointer_cast<WinQuest>(read.all[0])->mode, 7);
    }
    // Animal is a described class but no Quest, so it can't go into this list; the empty names
    // must fail too. The list still has its one element afterwards.
    for (const char* other : {"Animal", "SceneObject", "nothing", "", ", Game"})
        EXPECT_FALSE(Json::Read(R"({"all":[{"$type":")" + std::string(other) + "\"}]}", read, &mistake, form)) << other;
    EXPECT_EQ(read.all.size(), 1u);
}

TEST(JsonTests, MembersAreFoundInAnyLetterCaseWhereThatIsWanted) {
    Animal animal;
    // The reading succeeds although nothing matched: without anyCase, "ID" is just an unknown
    // member.
    ASSERT_TRUE(Json::Read(R"({"ID":3})", animal));
    EXPECT_EQ(animal.Id, 0);
    ASSERT_TRUE(Json::Read(R"({"ID":3})", animal, nullptr, {.anyCase = true}));
    EXPECT_EQ(animal.Id, 3);
}

TEST(JsonTests, LargeTextsAreReadAtOnceAndDeepOnesNot) {
    Json read;
    // Gives lists within lists, such as "[[]]" for depth 2. A depth of 64 is the last one
    // accepted.
    const auto nested = [](int depth) { return std::string(size_t(depth), '[') + std::string(size_t(depth), ']'); };
    EXPECT_TRUE(Json::Parse(nested(64), read));
    EXPECT_FALSE(Json::Parse(nested(65), read));

    // The name n5 stands at the front and comes again in the loop with the number 5. The later
    // value wins but the name keeps its first place, so there are 100,000 names and not 100,001.
    // The list has no such repeat: its first element and 100,000 more.
    std::string names = "{\"n5\":true", list = "[{}";
    for (int i = 0; i < 100'000; i++) {
        names += ",\"n" + std::to_string(i) + "\":" + std::to_string(i);
        list += ",{}";
    }
    // Comparing each name with those before it would take about 5 billion comparisons, far beyond
    // the limit. The clock counts processor time, so waiting for other programs doesn't weigh in.
    const std::clock_t begin = std::clock();
    ASSERT_TRUE(Json::Parse(list + "]", read));
    EXPECT_EQ(read.Size(), 100'001u);
    ASSERT_TRUE(Json::Parse(names + "}", read));
    EXPECT_EQ(read.Names()[0], "n5");
    for (const std::string& name : read.Names()) EXPECT_EQ("n" + read[name].Text(), name);
    EXPECT_EQ(read.Size(), 100'000u);
    EXPECT_LT(std::clock() - begin, 5 * CLOCKS_PER_SEC) << "each is compared with all others";
}

// As when the services have just begun, and all who play sign in anew.
TEST(JsonTests, SeveralThreadsMayReadTheFirstOfAKind) {
    constexpr int threads = 4;
    std::vector<std::unique_ptr<const Class>> kinds;
    // Each round needs a class description nobody has read with yet, so a thousand fresh ones are
    // made, and this list owns them.
    for (int i = 0; i < 1000; i++) kinds.emplace_back(&Class::Make(MarkOf<Dog>, typeid(Dog), &DescribeAs<Dog>));
    std::barrier together(threads);
    std::atomic<int> misread = 0;
    // Runs in each thread. The record and the JSON are its own; just the class descriptions, the
    // barrier and the counter are shared.
    const auto read = [&] {
        for (const auto& kind : kinds) {
            Dog dog;
            Json text;
            text.Add("Id").SetWhole(7);
            // Lets all four threads go at the same moment, so that they meet in the first use of
            // this kind. Each thread must come here equally often, or the others would wait
            // forever.
            together.arrive_and_wait();
            ReadRecordJson(*kind, &dog, text);
            misread += dog.Id != 7;
        }
    };
    std::vector<std::jthread> all;
    for (int i = 0; i < threads; i++) all.emplace_back(read);
    // Destroying the threads joins them, so the counter is final when it is checked.
    all.clear();
    EXPECT_EQ(misread, 0);
}

TEST(TextTests, NumbersAreReadInOneWay) {
    // A comma groups digits and is never a decimal point: "0,5" is 05 and so 5, and "1,200" is
    // 1200. Spaces around the number and a leading plus are allowed.
    const std::pair<const char*, float> good[] = {{"0,5", 5}, {" +1.5e1 ", 15}, {"-.5", -0.5f}, {"1,200", 1200}};
    for (const auto& [text, number] : good) EXPECT_EQ(Value(text).As<float>(), number) << text;
    EXPECT_EQ(Value(" +42 ").As<int>(), 42);

    for (const char* bad : {"", "x", "1x", "+-1", "nan", "inf", "1e99", "1 2"})
        EXPECT_THROW(Value(bad).As<float>(), BadValue) << bad;
    // Whole numbers are stricter: they take neither a fraction nor a comma. 2147483648 is one more
    // than an int can hold.
    for (const char* bad : {"", "4.5", "1,200", "+-1", "2147483648"})
        EXPECT_THROW(Value(bad).As<int>(), BadValue) << bad;
}

// Whatever a value prints, its own type can read again, and a whole number can read what has no fraction.
template <class T>
static void TravelAsText(std::initializer_list<T> values) {
    for (const T& value : values) {
        const std::string text = Value(value).Text();
        EXPECT_EQ(Value(text).As<T>(), value) << text;
        // The bound of 9e18 lies just below 2^63, about 9.22e18. Beyond that the cast to int64_t
        // would be undefined, so 3e38 is checked as a float alone.
        if constexpr (std::floating_point<T>)
            if (value == std::trunc(value) && std::abs(value) < 9e18)
                EXPECT_EQ(Value(text).As<int64_t>(), int64_t(value)) << text;
    }
}

TEST(TextTests, ValuesTravelAsText) {
    TravelAsText<float>({0, 0.1f, -2.5f, 100000, 1e6f, 16777216, 3e9f, -1e18f, 3e38f, 1e-7f, 1234567.5f});
    TravelAsText<double>({100000, 1e15, 123456789012, 1e300, 1 / 3.});
    TravelAsText<int64_t>({INT64_MIN, INT64_MAX});
    // Mood(9) has no name in the enum and must still come back as 9.
    TravelAsText<Mood>({Mood::Angry, Mood(9)});
    TravelAsText<Vector3>({{1e5f, -0.25f, 3}});
    // An empty list and one of two places: neither may turn into the other or lose its bounds.
    TravelAsText<std::vector<Vector3>>({{}, {{1, 2, 3}, {4, 5, 6}}});
    // The space inside "old lamp" and the empty last string would be lost if the text were simply
    // split at spaces.
    TravelAsText<std::vector<std::string>>({{"a", "old lamp", ""}});
    TravelAsText<std::vector<float>>({{1e5f, 0.5f}});
}

TEST(TextTests, NumbersThatDoNotFitAreRefused) {
    // The fraction is cut off, not rounded, and what remains is below the limit of 2147483647.
    EXPECT_EQ(Value(2147483000.9).As<int>(), 2147483000);
    // Infinity is the exception: it becomes 0, while finite numbers that are too large throw.
    EXPECT_EQ(Value(HUGE_VAL).As<int>(), 0);
    EXPECT_THROW(Value(3e9f).As<int>(), BadValue);
    EXPECT_THROW(Value(-1.f).As<uint8_t>(), BadValue);
    EXPECT_THROW(Value(1e30).As<int64_t>(), BadValue);
    // Mood is kept in a byte, so 300 is refused whether it comes as a number or as text, instead
    // of wrapping around to 44.
    EXPECT_THROW(Value(300.f).As<Mood>(), BadValue);
    EXPECT_THROW(Value("300").As<Mood>(), BadValue);
}

TEST(TextTests, FormatPutsValuesIntoTheirPlaces) {
    EXPECT_EQ(Text::Format("{0}:{1:00}:{2:00}", 27, 4, 5), "27:04:05");
    // 1.25 becomes 1.3, so a half is rounded up and not to the even digit. D3 fills up to three
    // digits, and "0.##" shows up to two decimals.
    EXPECT_EQ(Text::Format("{1:0.0}|{0:D3}|{1:0.##}|{2}", 7, 1.25, true), "1.3|007|1.25|True");
    // Braces that don't form a whole place, or that name a value which wasn't passed, such as {5},
    // stay as they are.
    EXPECT_EQ(Text::Format("{ {x} {0 {5} }} {0}", "a"), "{ {x} {0 {5} }} a");
    // The width is held to 99 digits, 98 zeros and the 7, so a pattern can't ask for gigabytes.
    EXPECT_EQ(Text::Format("{0:D4000000000}", 7), std::string(98, '0') + "7");
}

TEST(TextTests, CountsAndFoldsCharacters) {
    // Characters are counted, not bytes: the four Cyrillic letters take two bytes each, so this
    // text has nine bytes. Cut takes a start and a count in characters as well.
    EXPECT_EQ(Text::Length("Ёжик!"), 5u);
    EXPECT_EQ(Text::Cut("Ёжик!", 1, 2), "жи");
    EXPECT_EQ(Text::ToLower("ЁЖ Ünder Ж"), "ёж ünder ж");
    EXPECT_EQ(Text::ToUpper("ёж üžџ"), "ЁЖ ÜŽЏ");
    // A byte of FF can't occur in UTF-8; it is passed through and the letter after it is still
    // folded. The literal is split because B would otherwise be read as a further hexadecimal
    // digit.
    EXPECT_EQ(Text::ToLower("a\xFF"
                            "B"),
        "a\xFF"
        "b");
}

TEST(DateTimeTests, ReadsAndPrintsByPattern) {
    const auto date = DateTime::Read("2024-02-29 17:04:09", "yyyy-MM-dd HH:mm:ss");
    ASSERT_TRUE(date);
    EXPECT_EQ(date->Print("dd.MM.yyyy HH:mm:ss"), "29.02.2024 17:04:09");
    EXPECT_EQ(date->Print("yyyy_MM_dd_HH_mm_ss"), "2024_02_29_17_04_09");
    EXPECT_EQ((*date + TimeSpan::FromDays(1)).Day(), 1);
    // An empty DateTime is the first day of year 1: 2023 years of 365 days, 490 leap days and 59
    // days of 2024 make 738944.
    EXPECT_EQ((*date - DateTime()).Days(), 738944);
    // In turn: a day that 2023 lacks, a T where the pattern has a space, a month of one digit, the
    // hour 24, nothing at all, and a space left over at the end.
    for (const char* bad : {"2023-02-29 00:00:00", "2024-02-29T17:04:09", "2024-2-29 17:04:09", "2024-02-29 24:00:00",
             "", "2024-02-29 17:04:09 "})
        EXPECT_FALSE(DateTime::Read(bad, "yyyy-MM-dd HH:mm:ss")) << bad;
    // Time before year 1 doesn't exist, so the result stops at the beginning.
    EXPECT_EQ((DateTime() - TimeSpan::FromDays(5)), DateTime());
}

TEST(BytesTests, TravelAndComeBack) {
    const std::string text(100000, 'x');
    const std::string packed = Bytes::Compress(text);
    EXPECT_EQ(Bytes::Expand(packed), text);
    // The second argument bounds the unpacked size. 100,000 characters exceed it, and the answer
    // is nothing rather than the first 5000.
    EXPECT_FALSE(Bytes::Expand(packed, 5000));
    EXPECT_FALSE(Bytes::Expand(packed.substr(0, packed.size() / 2)));
    // It begins with the two bytes of a gzip file, but nothing valid follows.
    EXPECT_FALSE(Bytes::Expand("\x1f\x8b gzip"));
    EXPECT_EQ(Bytes::FromBase64(Bytes::ToBase64("any \x01 carnal")), "any \x01 carnal");
    EXPECT_EQ(Bytes::ToBase64("ab"), "YWI=");
    EXPECT_FALSE(Bytes::FromBase64("!!"));
    // These fixed results catch any change of method or spelling: Md5 gives hexadecimal digits,
    // Hash gives Base64.
    EXPECT_EQ(Bytes::Md5("abc"), "900150983cd24fb0d6963f7d28e17f72");
    EXPECT_EQ(Bytes::Hash("abc"), "vd2BPGNCOXIxce8/7phXm5SWTjuxyz5CcmLIwGjVIxk=") << "as accounts are kept";
}

TEST(XmlTests, TextIsAllTextsOfAnElement) {
    // The entity e names a file on this machine. Its content must not find its way into the
    // element c, which the search for "root" checks.
    const auto top = Xml::Parse(
        "<!DOCTYPE a [<!ENTITY e SYSTEM 'file:///etc/passwd'>]><a><n:b>1<!-- x -->2<![CDATA[<3>]]></n:b><c>&e;</c><b/></a>");
    ASSERT_TRUE(top);
    // The prefix n: is left out of the name, and of two elements called b the first is returned.
    // Its text is joined around the comment: 1, 2 and the literal <3>.
    EXPECT_EQ(top->Child("b")->Text(), "12<3>");
    EXPECT_EQ(top->Child("c")->Text().find("root"), std::string::npos);
    EXPECT_EQ(top->Children().size(), 3u);
    EXPECT_FALSE(Xml::Parse("<a>"));
}

struct SettingsTests : World {};

TEST_F(SettingsTests, SurviveARestartAndKeepTheirKind) {
    StoredSettings& store = StoredSettings::Protected();
    store.Set("SoundsF", 0.5f);
    store.Set("Name", "Ёж");
    store.Set("Size", Vector2{1280, 720});
    StoredSettings::Plain().Set("lastGuid", "abc");
    // From here on the values must come from the files. The reference taken before stays valid and
    // shows what was read anew.
    StoredSettings::Reload();
    EXPECT_EQ(store.Get("SoundsF", 1.f), 0.5f);
    // A value of another kind counts as absent: asked for an int, the stored 0.5 isn't turned into
    // 0 and the given 3 comes back.
    EXPECT_EQ(store.Get("SoundsF", 3), 3);
    EXPECT_EQ(store.Get("Name", ""), "Ёж");
    EXPECT_EQ(store.Get("Size", Vector2()), (Vector2{1280, 720}));
    EXPECT_EQ(Files::Read("settings.protected")->find("SoundsF"), std::string::npos);
    EXPECT_NE(Files::Read("settings.json")->find("lastGuid"), std::string::npos);
}

TEST_F(SettingsTests, ADamagedFileStopsNothing) {
    StoredSettings& store = StoredSettings::Protected();
    store.Set("a", 1);
    const auto restartWith = [](std::initializer_list<const char*> damaged) {
        for (const char* const file : damaged) Files::Write(file, "rubbish");
        StoredSettings::Reload();
    };
    restartWith({"settings.protected"});
    EXPECT_EQ(store.Get("a", 0), 1) << "there is a second copy";
    // The main file was rubbish a moment ago. That "a" is still found shows that the last reload
    // had mended it from the copy.
    restartWith({"settings.protected.copy"});
    EXPECT_EQ(store.Get("a", 0), 1);
    EXPECT_FALSE(store.Has(LostSettings::Entry));

    // With both copies gone the value is lost, and an entry in the store remembers this. It must
    // outlast further changes and restarts.
    restartWith({"settings.protected", "settings.protected.copy"});
    EXPECT_FALSE(store.Has("a"));
    store.Set("a", 2);
    StoredSettings::Reload();
    EXPECT_EQ(store.Get("a", 0), 2);
    EXPECT_TRUE(store.Has(LostSettings::Entry)) << "until the player has been told";
}

TEST_F(SettingsTests, OneWrongBitLosesNothing) {
    // The account is opened first, so that its store has the file accounts/anna to write to.
    StoredSettings::OpenAccount("anna");
    const std::array stores{&StoredSettings::Protected(), &StoredSettings::Plain(), &StoredSettings::Account()};
    for (StoredSettings* const store : stores) store->Set("a", 1);
    const std::array files{"settings.key", "settings.protected", "settings.json", "accounts/anna"};
    for (const std::string file : files)
        for (const std::string& damaged : {file, file + ".copy"}) {
            std::string bytes = Files::Read(damaged).value();
            // One flipped bit in the first byte is enough to make the file differ. Each of the
            // eight rounds starts from whole files, because the reload in the round before had to
            // repair the damage.
            bytes[0] ^= 1;
            Files::Write(damaged, bytes);
            StoredSettings::Reload();
            for (StoredSettings* const store : stores) EXPECT_EQ(store->Get("a", 0), 1) << damaged;
            EXPECT_EQ(Files::Read(file), Files::Read(file + ".copy")) << "the whole one mends " << damaged;
            EXPECT_FALSE(LostSettings::AreThere()) << damaged;
        }
    // Four files with a copy each make eight, and one more entry is expected; a file put aside as
    // damaged would raise the sum.
    EXPECT_EQ(Files::List("").size() + Files::List("accounts").size(), 2 * files.size() + 1)
        << "nothing was put aside as damaged";
}

TEST_F(SettingsTests, TwoGamesOnOneFolderKeepWhatTheOtherHasSet) {
    StoredSettings& store = StoredSettings::Protected();
    store.Set("a", 1);
    // Two states of the file are kept: one with "a" alone, and one that also has "b", as if
    // another game had written it.
    const std::string before = *Files::Read("settings.protected");
    store.Set("b", 2);
    const std::string byOther = *Files::Read("settings.protected");
    // The store goes back to the state without "b". The whole main file decides here, although its
    // copy was last written with "b".
    Files::Write("settings.protected", before);
    StoredSettings::Reload();
    EXPECT_FALSE(store.Has("b"));

    // The file changes behind the store's back. The next Set has to take "b" over from it instead
    // of writing just what it has in memory.
    Files::Write("settings.protected", byOther);
    store.Set("a", 3);
    // Now the main file can't be read when "c" is set, and still neither the new "a" nor the
    // other's "b" may be lost.
    Files::Write("settings.protected", "rubbish");
    store.Set("c", 4);
    StoredSettings::Reload();
    for (const auto& [key, value] : {std::pair("a", 3), {"b", 2}, {"c", 4}}) EXPECT_EQ(store.Get(key, 0), value) << key;
}

TEST_F(SettingsTests, WhatIsGivenHoldsUntilTheGameSetsAnother) {
    StoredSettings& store = StoredSettings::Plain();
    store.Set("Volume", 0.5f);
    // Given values are texts that lie over each store: Volume reads 0.2 although 0.5 was set, and
    // Language is found in Protected without having been set there.
    StoredSettings::Give("Volume", "0.2");
    StoredSettings::Give("Language", "English");
    EXPECT_EQ(store.Get("Volume", 1.f), 0.2f);
    EXPECT_EQ(StoredSettings::Protected().Get("Language", ""), "English");
    EXPECT_EQ(store.Get("Language", 7), 7);  // it spells no number

    store.Set("Volume", 0.9f);
    EXPECT_EQ(store.Get("Volume", 1.f), 0.9f);
}

TEST_F(SettingsTests, OthersCanReadNoFile) {
    StoredSettings::Protected().Set("a", 1);
    // The permissions must be exactly reading and writing for the owner, with no right for the
    // group or others.
    for (const std::string& name : Files::List(""))
        EXPECT_EQ(std::filesystem::status(Files::Folder() / name).permissions(),
            std::filesystem::perms::owner_read | std::filesystem::perms::owner_write)
            << name;
}

TEST_F(SettingsTests, NoPathLeadsOut) {
    // The third path goes into a folder first and then climbs two levels, so looking at the
    // beginning of a path isn't enough.
    for (const char* path : {"../x", "/etc/passwd", "a/../../x", "a\\b"})
        EXPECT_THROW(Files::Write(path, ""), BadValue) << path;
    // These paths mean the folder itself, and deleting it would take all the settings along.
    for (const char* path : {"", ".", "./"}) EXPECT_THROW(Files::Delete(path), BadValue) << path;
}

TEST(GameDataTests, ItemsAreFoundByKeyAlone) {
    // The key "b" occurs in two groups with different slots; the checks below expect the item of
    // the first group. The \n is a JSON escape and becomes a line break.
    ASSERT_TRUE(GameData::Load(
        R"({"Guns":{"b":{"Damage":"10\n12.5","Slot":2.9,"Free":true},"a":{"Price":"1,200"}},"Other":{"b":{"Slot":9}}})"));
    EXPECT_EQ(GameData::Items("Guns"), (std::vector<std::string>{"b", "a"}));
    // The 2.9 is cut to 2, and the 9 under Other isn't seen.
    EXPECT_EQ(GameData::Whole("b", "Slot"), 2);
    EXPECT_EQ(GameData::Number("a", "Price"), 1200);
    EXPECT_EQ(GameData::Text("b", "Damage"), "10\n12.5");
    EXPECT_EQ(GameData::Whole("b", "Nothing"), 0);
    // A failed load must leave the earlier data in place, so "a" is still there.
    EXPECT_FALSE(GameData::Load("rubbish"));
    EXPECT_TRUE(GameData::Has("a"));
}
