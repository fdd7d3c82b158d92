/*
 * Sums the triangles of all models under the parents of the elements and of the land, and sets the
 * bar anew at the start and whenever the counts change.
 */
#include "FillabilityIndicator.h"

#include "BuildElementsController.h"
#include "BuilderController.h"
#include "Engine/Interface/Interface.h"

int FillabilityIndicator::CountTriangles(const SceneObject& object) {
    int count = 0;
    for (const Ref<::Model>& model : object.GetAllBelow<::Model>()) count += model->TriangleCount();
    return count;
}
static int CountIn(const Ref<SceneObject>& parent) {
    return parent ? FillabilityIndicator::CountTriangles(*parent) : 0;
}
static int OfLand() { return CountIn(BuildElementsController::instance->parentTerrains); }
int FillabilityIndicator::currentCountTriangles() {
    return CountIn(BuildElementsController::instance->parentElements) + OfLand();
}

void FillabilityIndicator::OnActivated() {
    BuilderController::onCountsChanged.Add({this, &FillabilityIndicator::UpdateIndicator});
    UpdateIndicator();
}
void FillabilityIndicator::UpdateIndicator() { Start(UpdateValue()); }
// What was taken off is gone by then.
Routine FillabilityIndicator::UpdateValue() {
    co_await EndOfFrame();
    const int land = OfLand();
    // The land's share counts on neither side: with 10000 triangles of land and 25000 in all,
    // 15000 of 30000 are used and the bar stands at half. At least 1 is left to divide by, even
    // where the land alone takes up everything.
    const int room = std::max(1, maxCountTriangles - land);
    _fillIndicator->SetValue(Clamp01(float(currentCountTriangles() - land) / float(room)));
}
