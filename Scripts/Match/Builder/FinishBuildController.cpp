#include "FinishBuildController.h"

#include "BuilderController.h"
#include "Engine/Data/Localization.h"
#include "Engine/Interface/Interface.h"

static constexpr const char* points[] = {"Respawn_Red", "Respawn_Blue", "CapturePoint", "BonusPoint"};

static int Missing(const std::string& point) { return BuilderController::MyElements[point] - BuilderController::UsedElements[point]; }

bool FinishBuildController::mapFinished() {
    return std::ranges::all_of(points, [](const char* point) { return Missing(point) <= 0; });
}

void FinishBuildController::OnActivated() {
    BuilderController::onCountsChanged.Add({this, &FinishBuildController::UpdateData});
    UpdateData();
}
void FinishBuildController::UpdateData() {
    std::string text;
    for (const char* const point : points)
        if (const int count = Missing(point); count > 0) text += (text.empty() ? "" : "\n") + Localization::Text(std::string("builder.missing.") + point, count);
    _missing->SetText(text);
    _unfinished->SetActive(!text.empty());
    _finished->SetActive(text.empty());
}
