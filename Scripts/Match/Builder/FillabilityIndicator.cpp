#include "FillabilityIndicator.h"

#include "BuildElementsController.h"
#include "BuilderController.h"
#include "Engine/Interface/Interface.h"

int FillabilityIndicator::CountTriangles(const SceneObject& object) {
    int count = 0;
    for (const Ref<::Model>& model : object.GetAllBelow<::Model>()) count += model->TriangleCount();
    return count;
}
int FillabilityIndicator::currentCountTriangles() {
    const Ref<BuildElementsController>& elements = BuildElementsController::instance;
    int count = 0;
    for (const Ref<SceneObject>& parent : {elements->parentElements, elements->parentTerrains})
        if (parent) count += CountTriangles(*parent);
    return count;
}

void FillabilityIndicator::OnActivated() {
    BuilderController::onCountsChanged.Add({this, &FillabilityIndicator::UpdateIndicator});
    UpdateIndicator();
}
void FillabilityIndicator::UpdateIndicator() { Start(UpdateValue()); }
// What was taken off is gone by then.
Routine FillabilityIndicator::UpdateValue() {
    co_await EndOfFrame();
    _fillIndicator->SetValue(Clamp01(float(currentCountTriangles()) / float(maxCountTriangles)));
}
