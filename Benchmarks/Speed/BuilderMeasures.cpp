/*
 * Measures the builder when it has much to do: a wall dragged over 480 blocks, the opening of a
 * map close to the triangle limit, and a walk through that map at two qualities. Each static
 * Measure enters itself in a list as the program starts, and its work begins only when that list
 * is run. The opening and both walks go through OpenFullMap, which hands the map from FullMap to
 * UserMaps before it loads the scene. The scenes are cleared before a result is returned.
 */
#include "BuildElementsController.h"
#include "BuilderController.h"
#include "Engine/Data/GameData.h"
#include "Engine/Input/InputFeed.h"
#include "Engine/Models/ModelData.h"
#include "Engine/Program/Window.h"
#include "Engine/Time/Frame.h"
#include "FillabilityIndicator.h"
#include "Measure.h"
#include "QualityEffectsController.h"
#include "Tools/Panels/PanelTables.h"

// A wall that is dragged over a map on which so much stands that it is nearly full.
static Measure::Result MeasureDragging() {
    GameData::Load(R"({"BuildElements":{
        "BuildElement_1":{"Set":"WOOD","stands":"border"},
        "BuildElement_2":{"Set":"WOOD","stands":"cell"},
        "BuildElement_3":{"Set":"WOOD","stands":"cell"},
        "BuildElement_4":{"Set":"WOOD","stands":"top"},
        "BuildElement_5":{"Set":"WOOD","stands":"border"}}})");
    Scenes::Load("Builder");
    Frame::Run(1 / 60.0);
    Frame::Run(1 / 60.0);
    const Ref<BuildElementsController> builder = BuildElementsController::instance;
    const auto make = [&](int id, const Vector3& place) {
        return builder->Create("BuildElement_" + std::to_string(id), {place, {}, Vector3::One});
    };
    BuildElementsController::loadIsTrue = true;
    // Blocks stand 3 apart: 16 along x, 10 along z and 3 along y make 480. Block 479 lands at (15,
    // 2, 9) * 3 - (24, 0, 15) = (21, 6, 12).
    for (int i = 0; i < 480; i++)
        make(i % 5 + 1, Vector3(float(i % 16), float(i / 160), float(i / 16 % 10)) * 3 - Vector3(24, 0, 15));
    BuildElementsController::loadIsTrue = false;
    make(1, {});
    float way = 0;
    const auto result = Measure::Work(0.13, [&] {
        // The mouse moves in every frame, so no frame finds it where it was. It starts again from
        // 0 after 504, the first multiple of 7 that isn't below 500.
        way = way < 500 ? way + 7 : 0;
        InputFeed::MoveMouseTo({300 + way, 200 + way / 3});
        Frame::Run(1 / 60.0);
    });
    Scenes::Clear(DestructionCause::Play);
    return result;
}
static const Measure dragging("a frame in which a wall is dragged over 480 blocks", &MeasureDragging);

// --- A map as full as it may be

// Houses of two storeys beside each other.
static UserMaps::Map FullMap() {
    const auto trianglesOf = [](const std::string& name) { return int(ModelData::Find(name)->indices.size() / 3); };
    UserMaps::Map map;
    int triangles = trianglesOf("Terrain_1-Texture_1") + trianglesOf("Sky_1");
    for (int i = 0;; i++) {
        // Five blocks, one of each id, share a place; 25 places make a row and 25 rows a storey of
        // 3125 blocks. Block 3130 has id 1 and stands at x -34.5, y 3, z -37.5.
        auto& block = map.products.emplace_back();
        block.id = i % 5 + 1;
        block.pX = float(i / 5 % 25) * 3 - 37.5f;
        block.pZ = float(i / 125 % 25) * 3 - 37.5f;
        block.pY = float(i / 3125) * 3;
        triangles += trianglesOf(block.Name());
        // The only way out of the loop, so the models of the blocks must have triangles. The block
        // that reaches the limit is in the map by now; pop_back takes it out again, which keeps
        // the map below the limit.
        if (triangles >= FillabilityIndicator::maxCountTriangles) break;
    }
    map.products.pop_back();
    return map;
}
static void OpenFullMap() {
    LoadPanelTables();
    UserMaps::SetMaps({FullMap()});
    Scenes::Load("Builder");
    for (int i = 0; i < 3; i++) Frame::Run(1 / 60.0);
    const int triangles = FillabilityIndicator::currentCountTriangles();
    // A map that came out too empty would make the measures look better than they are. The error
    // is only logged; the measure goes on.
    if (triangles < FillabilityIndicator::maxCountTriangles * 0.95)
        Log::Error("The map has only " + std::to_string(triangles) + " triangles");
}
static const Measure opening("opening a full map in the builder, to its first picture", [] {
    Window::Open("Speed", 1280, 720);
    // The window is open before the clock starts, so its own cost stays out of the time.
    const auto result = Measure::Once(1300, [] { return Measure::Took(&OpenFullMap); });
    Scenes::Clear(DestructionCause::Play);
    return result;
});

// To be compared with a match with loot.
static Measure::Result WalkThroughFullMap(QualityLevel level, const Measure::PictureGoals& goals) {
    Window::Open("Speed", 1280, 720);
    QualityEffectsController::SetLevel(level);
    OpenFullMap();
    BuilderController::Instance->StartTest();
    const Measure::Result result = Measure::Pictures(goals);
    BuilderController::Instance->StopTest();
    Scenes::Clear(DestructionCause::Play);
    return result;
}
static const Measure low("a walk through a full map, lowest quality", [] {
    return WalkThroughFullMap(QualityLevel::Low, {2.4, 17});
});
static const Measure high("a walk through a full map, highest quality", [] {
    return WalkThroughFullMap(QualityLevel::VeryHight, {2.4, 17});
});
