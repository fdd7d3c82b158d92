#include "FinishBuildController.h"

#include "BuildPoints.h"
#include "BuilderController.h"
#include "Engine/Data/Localization.h"
#include "Engine/Interface/Interface.h"

static int Missing(const std::string& point) { return BuildPoints::AreNeeded(point) ? BuildPoints::Most(point) - BuilderController::UsedElements[point] : 0; }

bool FinishBuildController::mapFinished() {
    return std::ranges::all_of(BuildPoints::All(), [](const std::string& point) { return Missing(point) <= 0; });
}

void FinishBuildController::OnActivated() {
    BuilderController::onCountsChanged.Add({this, &FinishBuildController::UpdateData});
    UpdateData();
}
void FinishBuildController::UpdateData() {
    std::string text;
    for (const std::string& point : BuildPoints::All())
        if (const int count = Missing(point); count > 0) text += (text.empty() ? "" : "\n") + Localization::Text("builder.missing." + point, count);
    _missing->SetText(text);
    _unfinished->SetActive(!text.empty());
    _finished->SetActive(text.empty());
}
