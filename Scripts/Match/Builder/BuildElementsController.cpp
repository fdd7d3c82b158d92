#include "BuildElementsController.h"

#include "Engine/Drawing/Model.h"

Ref<BuildElement> BuildElementsController::Create(const std::string& name, const Pose& place) {
    const Ref<SceneObject> points = parentPoints->Child(name);
    At at(points ? points : parentElements);
    at.prepare = [&](SceneObject& made) {
        made.SetName(name);
        made.SetLocalPose(place);
        made.Get<::Model>()->SetPath(name);
    };
    const Ref<BuildElement> element = Copy("MapCraft/BuildElement", at)->Get<BuildElement>();
    element->Init();
    return element;
}

void BuildElementsController::CancelSelect() {}
