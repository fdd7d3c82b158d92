/*
 * Two saved maps are loaded into the builder and into a playable world. The builder must give back
 * exactly the text it was given, find room for every block and stay below its limit of triangles.
 * In the playable world the navigation mesh must connect the map's places. Both tests run once for
 * each map, from the same text and the map read from it.
 */
#include "BuildElementsController.h"
#include "BuilderController.h"
#include "BuiltMap.h"
#include "CrossCollider.h"
#include "Engine/Content/Resources.h"
#include "Engine/Data/Json.h"
#include "Engine/Models/ModelData.h"
#include "Engine/Navigation/WayFinder.h"
#include "FillabilityIndicator.h"
#include "FinishBuildController.h"
#include "Folders.h"
#include "GameWorld.h"
#include "Maps.h"
#include "TerrainController.h"
#include "Tools/Panels/PanelTables.h"

// Maps that were made with the builder, as it saved them: what one can make with its blocks is worth a visit.
struct ExampleMapTests : LoggedInWorld, testing::WithParamInterface<const char*> {
    // The text is kept beside the map because it is compared character by character with what the
    // builder writes. It is initialized before the constructor's body, which reads the map from
    // it.
    std::string text = Resources::ReadFile(
        std::filesystem::path(ASSETS).parent_path() / "Tests/Maps" / (std::string(GetParam()) + ".json"));
    UserMaps::Map map;

    ExampleMapTests() {
        LoadPanelTables();
        EXPECT_TRUE(Json::Read(text, map));
    }
};
INSTANTIATE_TEST_SUITE_P(All, ExampleMapTests, testing::Values("two-shores", "goat-fort"),
    [](const auto& test) { return std::to_string(test.index); });

TEST_P(ExampleMapTests, CanBeBuiltAndIsSavedAsItWas) {
    UserMaps::SetMaps({map});
    Scenes::Load("Builder");
    RunFrames(3);
    EXPECT_EQ(Json::Write(BuilderController::Instance->Map()), text);
    EXPECT_TRUE(FinishBuildController::mapFinished());
    EXPECT_LT(FillabilityIndicator::currentCountTriangles(), FillabilityIndicator::maxCountTriangles);
    const Ref<BuildElementsController>& elements = BuildElementsController::instance;
    for (const Ref<BuildElement>& element : elements->parentElements->GetAllBelow<BuildElement>()) {
        // An element would collide with itself at its own place, so its colliders are off during
        // the check. They must be on again before the next element is tested against it.
        element->SetColliders(false);
        EXPECT_TRUE(CrossCollider::IsFree(element->Placed(), elements->Others(*element)))
            << element->Object()->Name() << " has no room at " << PrintText(element->Object()->Position());
        element->SetColliders(true);
    }
    for (const char* const land : {"Terrain_1", "Terrain_2", "Terrain_3"}) {
        const std::string before = TerrainController::instance->currentTerrain;
        // Changes to the other terrain and straight back. The name was copied beforehand, since
        // currentTerrain changes on the way, and the map must not have lost or moved anything.
        for (const std::string& next : {std::string(land), before}) TerrainController::instance->ChangeTerrain(next);
        EXPECT_EQ(Json::Write(BuilderController::Instance->Map()), text) << "he has only looked at " << land;
    }
}

TEST_P(ExampleMapTests, OneCanWalkFromEachPlaceToAllOthers) {
    BuiltMap::Bring(map);
    std::shared_ptr<const NavigationMesh> mesh;
    // The mesh may take some frames to appear, so the condition fetches it and tests it in one
    // step. The pointer is kept here while the finder works on it.
    ASSERT_TRUE(RunUntil([&] { return (mesh = NavigationMesh::Find(BuiltMap::Name)) != nullptr; }));
    const WayFinder finder(*mesh);
    const std::vector<ModelData::Point>& places = ModelData::Find(BuiltMap::Name)->points;
    // Ways start only at the first and the last place, which needs two searches for each target
    // instead of one for every pair.
    for (const ModelData::Point& from : {places.front(), places.back()})
        for (const ModelData::Point& to : places) {
            const WayFinder::Spot there = finder.Nearest(to.pose.position);
            // If the nearest walkable spot is half a unit or more away, something stands on the
            // place.
            EXPECT_LT(Vector3::Distance(there.place, to.pose.position), 0.5f)
                << to.name << " at " << PrintText(to.pose.position) << " is not free";
            // A search may also end with a partial way, so isWhole is checked.
            EXPECT_TRUE(finder.Find(finder.Nearest(from.pose.position), there.place).isWhole)
                << "no way from " << PrintText(from.pose.position) << " to " << PrintText(to.pose.position);
        }
}
