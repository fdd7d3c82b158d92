/*
 * Moves one listener about the island and turns the sun, and checks which sound of the air is then
 * the loudest. The cases share one world, so each has to drown out what the one before it left
 * sounding.
 */
#include "DayNightController.h"
#include "Engine/Sound/AudioListener.h"
#include "GameWorld.h"

struct IslandAirTests : GameWorld {};

TEST_F(IslandAirTests, ShoreInlandAndHeightsSoundDifferentByDayAndByNight) {
    // It reaches 200 from its middle, so x = 196 is 4 from the edge.
    Make("Island")->Add<BoxCollider>()->SetSize({400, 2, 400});
    const Ref<SceneObject> ears = Make("Ears");
    ears->Add<AudioListener>();
    Write("Test/Day.xml", R"(<object name="Day">
        <object name="Air"><Surroundings/></object>
        <object name="Heavens"><DayNightController _air="../Air" lightRotate="../Sun" mainLight="../Sun" nightLight="../Sun/Moon"/></object>
        <object name="Sun" rotation="140 0 0"><Light kind="Sun"/><object name="Moon" rotation="180 0 0"><Light kind="Sun" enabled="false"/></object></object>
    </object>)");
    Copy("Test/Day");
    Copy("World/IslandAir");
    // Inland by day comes twice, so the wind of the heights must also fade again.
    struct {
        Vector3 place;
        bool isDay;
        const char* loudest;
    } const cases[] = {
        {{0, 3, 0}, true, "surroundings/inland"},
        {{196, 3, 0}, true, "surroundings/sea"},
        {{0, 260, 0}, true, "things/fall-wind"},
        {{0, 3, 0}, true, "surroundings/inland"},
        {{0, 3, 0}, false, "surroundings/night"},
        {{196, 3, 0}, false, "surroundings/sea-night"},
    };
    for (const auto& [place, isDay, loudest] : cases) {
        ears->SetPosition(place);
        // The moon is turned 180 from the sun: at 270 it gets 450, which is the 90 the sun has by
        // day.
        Scenes::Find("Sun")->SetLocalEulerAngles({isDay ? 90.f : 270.f, 0, 0});
        // Long enough for one sound to give way to another.
        Run(40);
        const std::vector<Sounds::Heard> heard = Sounds::Now();
        const auto best = std::ranges::max_element(heard, {}, &Sounds::Heard::loudness);
        ASSERT_NE(best, heard.end()) << place.x << " " << place.y;
        EXPECT_EQ(best->sound->name, loudest) << place.x << " " << place.y;
    }
}
