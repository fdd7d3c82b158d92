#include "LoadingMode.h"

#include "Engine/Data/Localization.h"
#include "Engine/Interface/Label.h"
#include "Maps.h"
#include "ModeController.h"
#include "ModeRules.h"

// A place that is called like its mode has said it already, and the island has only one.
void LoadingMode::OnActivated() {
    const ModeRules& mode = ModeController::Rules();
    const std::string &map = ModeController::CurrentMap, title = mode.title;
    const bool hasItsName = Maps::MapExistInGameData(map) && Maps::Get(map).LocalizationKey == title;
    const bool isSaid = title.empty() || mode.lastOneWins || hasItsName;
    Object()->Child("Mode")->Get<Label>()->SetText(isSaid ? "" : Localization::Text(title));
}
