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
    const Handler<> count = [&] { changes++; };
    Localization::onChanged.Add(count);
    Localization::SetLanguage("Русский");
    Localization::SetLanguage("Latin");
    Localization::onChanged.Remove(count);
    EXPECT_EQ(changes, 1);
    EXPECT_EQ(Localization::Text("options.music"), "Музыка");
}

TEST_F(LocalizationTests, AnotherTableIsReadOnceTheOldOneIsForgotten) {
    Localization::SetLanguage("Русский");
    Localization::SetSource([] { return "key,English,Русский\r\na,\"One, \"\"two\"\"\",Раз\\nдва\r\n"; });
    EXPECT_TRUE(Localization::Has("options.music"));
    Localization::Forget();
    EXPECT_EQ(Localization::Text("a"), "Раз\nдва");
    EXPECT_EQ(Localization::Text("options.music"), "options.music");
    Localization::SetLanguage("English");
    EXPECT_EQ(Localization::Text("a"), "One, \"two\"");
}
