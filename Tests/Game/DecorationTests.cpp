#include "Tests/World.h"
#include "UIRunningLight.h"

struct Decorations : World {};

// Lights that are painted 1 to 4 by their opacity.
static std::string Shown(const SceneObject& chain) {
    std::string shown;
    for (int i = 0; i < chain.ChildCount(); i++) shown += std::to_string(int(chain.Child(i)->Get<Widget>()->Alpha() * 10 + 0.5f));
    return shown;
}

TEST_F(Decorations, LightsRunAndShowProgress) {
    Write("Test/Lights.xml",
        R"(<panel><box name="chain"><LightChain across="2" down="0"/><box/><UIRunningLight period="0.1" colorSet1="#ffffff00 #ffffff1a #ffffff33"/></box></panel>)");
    const Ref<SceneObject> chain = Copy("Test/Lights")->Child("chain");
    const Ref<UIRunningLight> lights = chain->Get<UIRunningLight>();
    EXPECT_EQ(Shown(*chain), "00000");
    lights->StartRunningAnimation();
    EXPECT_EQ(Shown(*chain), "10102") << "the one that comes next waits";
    Run(0.13);
    EXPECT_EQ(Shown(*chain), "21110");
    chain->SetActive(false);
    chain->SetActive(true);
    lights->StartRunningAnimation();
    EXPECT_EQ(Shown(*chain), "02111") << "they run on when they are seen again";
    lights->StopAnimation();
    EXPECT_EQ(Shown(*chain), "00000");

    lights->colorSet2 = {Color::Clear, Color::White.WithAlpha(0.5f), Color::Clear, Color::White.WithAlpha(0.3f)};
    lights->SelectColorSet(2);
    for (const auto& [part, shown] : {std::pair{0.f, "33333"}, {0.5f, "55333"}, {1.f, "55555"}}) {
        lights->SetLoadingState(part);
        EXPECT_EQ(Shown(*chain), shown);
    }
    lights->SelectColorSet(3);
    lights->StartRunningAnimation();
    EXPECT_EQ(Shown(*chain), "00005") << "a set without colors shows none";
}
