#include "BuildElementsController.h"
#include "BuilderController.h"
#include "Engine/Data/GameData.h"
#include "Engine/Input/InputFeed.h"
#include "Engine/Time/Frame.h"
#include "Measure.h"

// A wall that is dragged over a map on which so much stands that it is nearly full.
static Measure::Result MeasureDragging() {
    GameData::Load(R"({"BuildElements":{"BuildElement_1":{"Set":"WOOD","stands":"border"}, "BuildElement_2":{"Set":"WOOD","stands":"cell"},
        "BuildElement_3":{"Set":"WOOD","stands":"cell"}, "BuildElement_4":{"Set":"WOOD","stands":"top"}, "BuildElement_5":{"Set":"WOOD","stands":"border"}}})");
    Scenes::Load("Builder");
    Frame::Run(1 / 60.0), Frame::Run(1 / 60.0);
    const Ref<BuildElementsController> builder = BuildElementsController::instance;
    const auto make = [&](int id, const Vector3& place) { return builder->Create("BuildElement_" + std::to_string(id), {place, {}, Vector3::One}); };
    BuildElementsController::loadIsTrue = true;
    for (int i = 0; i < 480; i++) make(i % 5 + 1, Vector3(float(i % 16), float(i / 160), float(i / 16 % 10)) * 3 - Vector3(24, 0, 15));
    BuildElementsController::loadIsTrue = false;
    make(1, {});
    float way = 0;
    const double microseconds = Measure::MedianOf([&] {
        way = way < 500 ? way + 7 : 0;
        InputFeed::MoveMouseTo({300 + way, 200 + way / 3});
        Frame::Run(1 / 60.0);
    });
    Scenes::Clear(DestructionCause::Play);
    return Measure::AtMost(1, microseconds / 1000, "ms");
}
static const Measure dragging("a frame in which a wall is dragged over 480 blocks", &MeasureDragging);
