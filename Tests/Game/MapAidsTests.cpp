/*
 * Checks the components that help whoever builds maps, by calling their operations by name on
 * small scenes written on the spot. Open puts the wanted components on one root object, loads the
 * scene and keeps that root; Call then sends an operation to it, so Open has to come first.
 * Results are read from what the operations leave behind: materials, children, texts and data. The
 * resource slot needs no scene of its own and is copied from a panel instead.
 */
#include <gmock/gmock.h>

#include "BlockAids.h"
#include "GameWorld.h"
#include "MapAids.h"

// What waits for whoever makes maps, and more ways to show blocks.
struct MapAids : LoggedInWorld {
    Ref<SceneObject> scene;

    void Open(const std::string& things) {
        Write("Scenes/Aids.xml", "<scene><object name=\"Top\">" + things + "</object></scene>");
        Scenes::Load("Aids");
        RunFrames(2);
        scene = Scenes::Find("Top");
    }
    void Call(const std::string& operation) const { scene->Call(operation, {}); }
};

TEST_F(MapAids, ChangeHowAllOfAMapIsShaded) {
    Open(
        R"(<ArrayMapMaterials/><ReplaceShaders/><TestWorldScript/><object name="Box"><Model/><BoxCollider/></object>)");
    const Ref<Model> model = Scenes::Find("Box")->Get<Model>();
    model->SetMaterial(Material(Shading::Lit, "wall"));
    const auto shading = [&] { return model->SharedMaterial().Shading(); };
    Call("SetUnlitMaterial");
    EXPECT_EQ(shading(), Shading::Lit) << "nothing has been gathered";
    // FindDiffuse gathers the models that later calls change. The same SetUnlitMaterial before it
    // had to leave the wall lit.
    Call("FindDiffuse");
    Call("SetUnlitMaterial");
    EXPECT_EQ(shading(), Shading::Unlit);
    Call("SetDiffuseMaterial");
    EXPECT_EQ(shading(), Shading::Lit);
    Call("FindAndReplace");
    EXPECT_EQ(shading(), Shading::Unlit);

    Call("cklick_button_false");
    EXPECT_FALSE(Scenes::Find("Box")->Get<BoxCollider>()->IsEnabled());
    Call("cklick_button_true");
    EXPECT_TRUE(Scenes::Find("Box")->Get<BoxCollider>()->IsEnabled());
}

TEST_F(MapAids, SayWhatSomethingTakes) {
    Write("Test/Slot.xml",
        R"(<panel><ResourceSlot Icon="icon" Amount="amount"/><TextureWidget name="icon" width="9" height="9"/><label name="amount"/></panel>)");
    const Ref<ResourceSlot> slot = Copy("Test/Slot")->Get<ResourceSlot>();
    UserCraftItems::ChangeAmount("BuildElement_17", 7);
    slot->Init(17, 1);
    slot->SetNeedAmount(3);
    EXPECT_EQ(Scenes::Find("amount")->Get<Label>()->Text(), "[ffffff]3[ffffff]/7");
    // Seven in stock at three apiece give 7 / 3 = 2 whole pieces.
    EXPECT_EQ(slot->GetMaxCraftAvailable(), 2);
    slot->SetNeedAmount(8);
    EXPECT_TRUE(slot->NotEnoughResources);
}

TEST_F(MapAids, StrewPlantsWhereTheGroundIsRight) {
    Write("Test/Tuft.xml", "<object/>");
    Open(R"(<Model path="harbor"/><MeshCollider/><object name="plants"/>
        <object name="sower" position="12 60 -5"><GrassCreator cellSize="5" mapWidth="20" mapLengh="40" placeTile="grass" map=".." parentGO="../plants" go="Test/Tuft"/></object>)");
    const Ref<SceneObject> plants = scene->Child("plants"), sower = scene->Child("sower");
    for (const char* const clear : {"Delete", "DeleteAll"}) {
        sower->Call("StartRaycast", {});
        EXPECT_GT(plants->ChildCount(), 3);
        // A map of 20 by 40 in cells of 5 has 4 * 8 = 32 cells.
        EXPECT_LE(plants->ChildCount(), 32) << "one in each cell";
        sower->Call(clear, {});
        EXPECT_EQ(plants->ChildCount(), 0);
    }
    // From here a ray downwards meets nothing, which shows that plants need a hit on the ground
    // and do not come from the grid alone.
    sower->SetPosition({12, -60, -5});
    sower->Call("StartRaycast", {});
    EXPECT_EQ(plants->ChildCount(), 0) << "there is no ground below";
}

TEST_F(MapAids, ShowHowAStormCouldCloseIn) {
    ConfigLoader::ConfigData = {{"ReducionDataAndroid", R"([{"waitTime":1,"reduceTime":1,"radius":0.5,"damage":1}])"}};
    GameData::Load(R"({"Maps":{"Aids":{"SizeX":"200","SizeY":"200"}}})");
    Maps::GetMaps();
    Open(R"(<StormAids stormEdge="mark"/><object name="mark" active="false"/>)");
    Call("ShowCircles");
    ASSERT_EQ(scene->ChildCount(), 2);
    // The mark is child 0 and the circle of the only configured stage is child 1. Its radius 0.5
    // is a share of the map's size: 0.5 * 200 = 100.
    EXPECT_FLOAT_EQ(scene->Child(1)->LocalScale().x, 100);
    Call("Generate");
    std::vector<ServerDataReducing> stages;
    ASSERT_TRUE(Json::Read(scene->Get<StormAids>()->outputStormData, stages));
    EXPECT_EQ(stages[1].damage, 2);
}
