/*
 * A player walks over a meadow made of the harbor's model while the test counts the details around
 * him. The count has to stay 0 without a player and while he is at height 80, and may grow only
 * once he stands on the ground. After the walk every active model is measured against his last
 * position.
 */
#include "GameWorld.h"
#include "PlayerEyes.h"
#include "RuntimeDetailGenerator.h"

// Someone walks over the harbor's meadow, as fast as people run.
TEST(Details, ComeWhereThePlayerGoesAndStayBehindHim) {
    // A plain TEST has no fixture, so this world is made by hand. TestBody is pure virtual in
    // googletest and needs a body before the struct can be instantiated.
    struct Meadow : GameWorld {
        void TestBody() override {}
    } world;
    Meadow::Write("Test/Meadow.xml",
        R"(<object><Model path="harbor"/><MeshCollider/><object template="World/Details"/></object>)");
    Copy("Test/Meadow");
    const Ref<RuntimeDetailGenerator> details = Scenes::FindFirst<RuntimeDetailGenerator>();
    EXPECT_EQ(details->Count(), 0) << "there is no player";
    const Ref<SceneObject> player = Meadow::Make("Player");
    PlayerEyes::followed = player;
    player->SetPosition({-20, 80, 10});
    Meadow::Run(1);
    EXPECT_EQ(details->Count(), 0) << "he is high in the air";

    const auto putTo = [&](float x, float z) { player->SetPosition(Physics::Ray({x, 60, z}, -Vector3::Up)->point); };
    putTo(22, -5);
    Meadow::Run(4);
    const int landed = details->Count();
    EXPECT_GT(landed, details->startCount / 5);
    EXPECT_LE(landed, details->startCount);
    for (float z = -5; z < 35; z += 0.12f) {
        putTo(22, z);
        Meadow::RunFrames(1);
    }
    Meadow::Run(1);
    int ahead = 0;
    for (const Ref<Model>& model : details->Object()->GetAllBelow<Model>()) {
        if (!model->Object()->IsActive()) continue;
        const Vector3 place = model->Object()->Position(), away = place - player->Position();
        EXPECT_LE(Vector3(away.x, 0, away.z).Length(), details->radius + 2);
        // The ray starts one above the detail and falls to the ground, whose height must be the
        // detail's own less offsetY.
        EXPECT_NEAR(Physics::Ray(place + Vector3::Up, -Vector3::Up)->point.y, place.y - details->offsetY, 0.01f);
        ahead += away.z > 0;
    }
    EXPECT_GT(ahead, 10);
}
