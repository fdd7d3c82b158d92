#include "Engine/Sound/AudioListener.h"
#include "GameWorld.h"

struct IslandAirTests : GameWorld {};

TEST_F(IslandAirTests, ShoreInlandAndHeightsSoundDifferent) {
    Make("Island")->Add<BoxCollider>()->SetSize({400, 2, 400});
    const Ref<SceneObject> ears = Make("Ears");
    ears->Add<AudioListener>();
    Copy("World/IslandAir");
    struct {
        Vector3 place;
        const char* loudest;
    } const cases[] = {{{0, 3, 0}, "surroundings/inland"}, {{196, 3, 0}, "surroundings/sea"}, {{0, 260, 0}, "things/fall-wind"}, {{0, 3, 0}, "surroundings/inland"}};
    for (const auto& [place, loudest] : cases) {
        ears->SetPosition(place);
        Run(6);
        const std::vector<Sounds::Heard> heard = Sounds::Now();
        const auto best = std::ranges::max_element(heard, {}, &Sounds::Heard::loudness);
        ASSERT_NE(best, heard.end()) << place.x << " " << place.y;
        EXPECT_EQ(best->sound->name, loudest) << place.x << " " << place.y;
    }
}
