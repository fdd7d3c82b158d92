/*
 * Lets meteorites rain above a flat box, looks at the thrown ones while they are still falling,
 * then stops the rain and expects none to be left.
 */
#include "Meteorite.h"
#include "MeteoriteRainController.h"
#include "Tests/World.h"

using MeteoriteTests = World;

TEST_F(MeteoriteTests, FallAroundTheirPointAndBurst) {
    Write("Test/Rain.xml", R"(<object name="Rain" position="500 100 0" rotation="90 0 0">
        <MeteoriteRainController shortest="0.01" longest="0.05" throwPoint="." sourceMeteorite="Stone" parentMeteorite="Thrown"/>
        <object name="Stone" active="false"><Meteorite speed="50" rotator="Core"/><object name="Core"/></object>
        <object name="Thrown"/>
    </object>)");
    const Ref<SceneObject> ground = Make("Ground");
    ground->SetPosition({500, -1, 0});
    ground->Add<BoxCollider>()->SetSize({200, 2, 200});
    const Ref<SceneObject> rain = Copy("Test/Rain");
    // Pauses of at most 0.05 make some 38 throws in 1.9 seconds, hence more than 30; at speed 50
    // the fall of 100 takes 2 seconds, so the first is still in the air.
    Run(1.9);
    const std::vector<Ref<Meteorite>> thrown = rain->Child("Thrown")->GetAllBelow<Meteorite>();
    EXPECT_GT(thrown.size(), 30u);
    for (const Ref<Meteorite>& one : thrown) {
        const Vector3 off = one->Object()->Position() - Vector3{500, 100, 0};
        EXPECT_TRUE(std::abs(off.x) < 50.1f && std::abs(off.z) < 50.1f && off.y <= 0) << PrintText(off);
    }
    // 2.2 seconds outlast a whole fall, even that of the last one thrown.
    rain->Get<MeteoriteRainController>()->SetEnabled(false);
    Run(2.2);
    EXPECT_TRUE(rain->Child("Thrown")->GetAllBelow<Meteorite>().empty());
}
