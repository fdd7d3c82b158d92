/*
 * Compares the points that stand with those a map needs, and puts what is lacking into words. An
 * empty text means that nothing is missing, and both mapFinished and the panels go by that.
 */
#include "FinishBuildController.h"

#include "BuildPoints.h"
#include "BuilderController.h"
#include "Engine/Data/Localization.h"
#include "Engine/Interface/Interface.h"
#include "OwnRoom.h"

std::string FinishBuildController::WhatIsMissing(const std::function<int(const std::string& point)>& standing) {
    std::string text;
    // A point that isn't needed counts as 0. Of the others, one with a most of 2 and 1 standing
    // gives a line with count 1; enough or too many give none.
    for (const std::string& point : BuildPoints::All())
        if (const int count = BuildPoints::AreNeeded(point) ? BuildPoints::Most(point) - standing(point) : 0; count > 0)
            text += (text.empty() ? "" : "\n") + Localization::Text("builder.missing." + point, count);
    return text;
}
static std::string MissingHere() {
    const auto standing = [](const std::string& point) { return BuilderController::UsedElements[point]; };
    return FinishBuildController::WhatIsMissing(standing);
}
bool FinishBuildController::mapFinished() { return MissingHere().empty(); }

void FinishBuildController::OnActivated() {
    BuilderController::onCountsChanged.Add({this, &FinishBuildController::UpdateData});
    const std::string early = OwnRoom::WhyTooEarly();
    _early->SetText(early);
    // This must come before UpdateData, which shows the finished panel only while this label is
    // switched off.
    _early->Object()->SetActive(!early.empty());
    UpdateData();
}
void FinishBuildController::UpdateData() {
    const std::string text = MissingHere();
    _missing->SetText(text);
    _unfinished->SetActive(!text.empty());
    _finished->SetActive(text.empty() && !_early->Object()->OwnActive());
}
