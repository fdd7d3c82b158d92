/*
 * Checks how texts are looked up: by language, by a later table laid over the game's own, and by
 * the number that a word goes with. The language, the source and the listeners are reached through
 * static calls, so each step depends on the calls before it. The last test counts on English being
 * chosen when it starts.
 */
#include <gmock/gmock.h>

#include "Engine/Data/Localization.h"
#include "Tests/World.h"

using testing::ElementsAre;

struct LocalizationTests : World {};

TEST_F(LocalizationTests, TextsComeInTheLanguageThatIsChosen) {
    EXPECT_THAT(Localization::Languages(), ElementsAre("English", "Русский"));
    EXPECT_EQ(Localization::Text("options.music"), "Music");
    EXPECT_EQ(Localization::Text("no such key"), "no such key");
    EXPECT_FALSE(Localization::Has("#"));

    int changes = 0;
    // Kept in a variable because Remove is given the same handler as Add; it refers to a local, so
    // it has to go before the test ends.
    const Handler<> count = [&] { changes++; };
    Localization::onChanged.Add(count);
    Localization::SetLanguage("Русский");
    // Not among the languages, so it neither calls the handler nor replaces Russian.
    Localization::SetLanguage("Latin");
    Localization::onChanged.Remove(count);
    EXPECT_EQ(changes, 1);
    EXPECT_EQ(Localization::Text("options.music"), "Музыка");
}

TEST_F(LocalizationTests, NewerTextsLieOverThoseOfTheGameOnceTheseAreForgotten) {
    Localization::SetLanguage("Русский");
    Localization::SetSource(
        [] { return "key,English,Русский\r\na,\"One, \"\"two\"\"\",Раз\\nдва\r\noptions.effects,Noise,\r\n"; });
    // A new source alone changes nothing; its table counts only after Forget.
    EXPECT_FALSE(Localization::Has("a"));
    const std::string sound = Localization::Text("options.effects");
    Localization::Forget();
    EXPECT_EQ(Localization::Text("a"), "Раз\nдва");
    EXPECT_EQ(Localization::Text("options.music"), "Музыка") << "the newer table lacks it";
    EXPECT_EQ(Localization::Text("options.effects"), sound) << "it lacks this language";
    Localization::SetLanguage("English");
    EXPECT_EQ(Localization::Text("a"), "One, \"two\"");
}

TEST_F(LocalizationTests, WordsFollowTheirNumber) {
    const auto all = [] {
        std::string words;
        // Russian goes by the last digits: 21 and 1001 go like 1, 22 like 2, but 11, 12 and 112
        // like 5.
        for (const int count : {1, 2, 4, 5, 0, 11, 12, 21, 22, 25, 112, 1001})
            words += Localization::Text("0516", count) + " ";
        return words;
    };
    EXPECT_EQ(all(), "coin coins coins coins coins coins coins coins coins coins coins coins ");
    Localization::SetLanguage("Русский");
    EXPECT_EQ(all(), "монета монеты монеты монет монет монет монет монета монеты монет монет монета ");
    EXPECT_EQ(Text::Format("{1}: {0} {0|день|дня|дней}", 3, "Ещё"), "Ещё: 3 дня");
}
