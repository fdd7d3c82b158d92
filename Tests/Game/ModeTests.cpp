/*
 * Goes through the rows of ModeRules and checks that what a row refers to exists elsewhere: texts,
 * picture, maps with places to begin, the rooms' knowledge of it, duration and rewards. A row
 * without a match leaves the loop early, and so does, further down, one without figures for its
 * result. The checks are EXPECTs, not ASSERTs, so a single run lists what several rows lack, with
 * the title of the row as trace.
 */
#include "Battle.h"
#include "ConfigurationValues.h"
#include "Engine/Data/GameData.h"
#include "Engine/Data/Localization.h"
#include "Engine/Models/ModelData.h"
#include "GameWorld.h"
#include "Maps.h"
#include "ModeRules.h"
#include "RewardCalculator.h"
#include "Services/Rooms/RoomRules.h"
#include "TimeDependedMatchController.h"
#include "Tools/Panels/PanelTables.h"
#include "UserData.h"

// Whoever adds a row to Modes.cpp reads here what it still lacks.
struct Modes : LoggedInWorld {
    Modes() {
        LoadPanelTables();
        UserData::Level = 50;
    }
    // A missing one is its key.
    static bool HasText(const std::string& key) {
        // A missing key comes back unchanged in both languages, so equal texts count as missing. A
        // text that reads the same in both would fail too. The language stays Russian afterwards.
        Localization::SetLanguage("English");
        const std::string english = Localization::Text(key);
        Localization::SetLanguage("Русский");
        return Localization::Text(key) != english;
    }
    // Those that players build have no model of their own.
    static bool HasPlaces(const std::string& map, const std::string& name) {
        const std::string& model = GameData::Text(map, "map");
        // An empty model name passes without a look at any points; otherwise one point of that
        // name is enough.
        return model.empty() || std::ranges::count(ModelData::Find(model)->points, name, &ModelData::Point::name) > 0;
    }
};

TEST_F(Modes, HaveAllThatTheirPlayersMeet) {
    std::set<GameMode> numbers;
    for (const ModeRules& mode : ModeRules::All()) {
        SCOPED_TRACE(mode.title);
        EXPECT_TRUE(numbers.insert(mode.mode).second) << "another mode has its number";
        EXPECT_TRUE(HasText(mode.title));
        if (mode.tile && *mode.tile->picture) EXPECT_TRUE(Texture::Load(mode.tile->picture));
        if (!mode.match) continue;

        const std::string number = std::to_string(int(mode.mode));
        EXPECT_TRUE(mode.match->Is(ClassOf<BaseMatchController>()));
        EXPECT_FALSE(Maps::GetMapsAvailable(int(mode.mode)).empty()) << "no map in Maps.csv has the mode " << number;
        for (const std::string& map : Maps::GetMapsAvailable(int(mode.mode)))
            EXPECT_TRUE(HasPlaces(map, mode.begins)) << map << " has no places " << mode.begins;
        // The properties are those of a room whose storm is planned. Whether that counts as begun
        // has to agree with gathersAll, true or false, so a mode can't be changed in one of the
        // two places alone.
        const RelayProperties begun{{"Mode", int(mode.mode)}, {"PlannedZoneReducing", "the storm's"}};
        EXPECT_EQ(RoomRules::OfThisGame().hasBegun(begun, 0), mode.gathersAll)
            << "the rooms don't know it as this row does: GathersAll in RoomRules.cpp";
        if (*mode.greeting) EXPECT_TRUE(HasText(mode.greeting));
        if (mode.match->Is(ClassOf<TimeDependedMatchController>()))
            EXPECT_GT(ConfigurationValues::GetConfigIntByPlatform("TimeMatch" + number), 0)
                << "config.xml doesn't say how long it lasts";
        if (mode.result.empty()) continue;
        if (*mode.advice) EXPECT_TRUE(HasText(mode.advice));
        for (const ModeRules::Figure& figure : mode.result) EXPECT_TRUE(HasText(figure.text)) << figure.text;
        // GetTotalCoins is given no mode, so a battle of this one is begun first. Both a victory
        // and a defeat must pay something.
        Battle::Begin(mode.mode);
        for (const MatchResult result : {MatchResult::Win, MatchResult::Lose})
            EXPECT_GT(RewardCalculator::GetTotalCoins(result, 1000), 0)
                << "config.xml lacks what it pays: " << mode.Setting("MinExp") << " and the others";
    }
}
