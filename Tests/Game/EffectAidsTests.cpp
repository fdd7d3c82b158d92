/*
 * Effects are spawned from a pool, left to live out their time and then looked for in the pool
 * again. A second part checks that an explosion also moves pieces whose bodies are kinematic.
 */
#include "EffectAids.h"

#include "Tests/World.h"

using EffectAids = World;

TEST_F(EffectAids, ThingsOfAPoolComeBackToIt) {
    Write("Test/Puff.xml",
        R"(<object><Line/><TrailSimulator/><TimeToBlocksContainer time="1" _toBlocksContainer="true"/></object>)");
    Write("Scenes/Pool.xml",
        R"(<scene><object><BlocksContainer/><object name="Resting" active="false"/></object></scene>)");
    Scenes::Load("Pool");
    RunFrames(2);
    const Ref<SceneObject> puff = BlocksContainer::SpawnPoolObjectAtPlace("Puff", "Test/Puff", {0, 3, 0});
    EXPECT_TRUE(puff->IsActive());
    // The first puff is still in use, so the pool has to make another instead of moving it.
    EXPECT_NE(BlocksContainer::SpawnPoolObjectAtPlace("Puff", "Test/Puff", {}), puff);
    Run(0.5);
    puff->SetPosition({0, 5, 0});
    RunFrames(1);
    EXPECT_GT(puff->Get<Line>()->PointCount(), 2);
    // With the 0.5 seconds before, this passes the container's time of 1, so the puff must be back
    // below the pool, inactive, and be handed out again.
    Run(0.7);
    EXPECT_EQ(puff->Parent(), BlocksContainer::blocksContainer);
    EXPECT_FALSE(puff->IsActive());
    EXPECT_EQ(BlocksContainer::GetPoolObject("Puff", "Test/Puff"), puff);

    Write("Test/Debris.xml",
        R"(<object><ExplosionForce/><object name="Piece"><Rigidbody _kinematic="true"/><SphereCollider/></object></object>)");
    const Ref<SceneObject> debris = Copy("Test/Debris", Vector3(20, 3, 0));
    Run(0.2);
    // The piece starts at height 3 and must have risen by more than half a unit within 0.2
    // seconds, although physics alone wouldn't move a kinematic body.
    EXPECT_GT(debris->Child("Piece")->Position().y, 3.5f);
}
