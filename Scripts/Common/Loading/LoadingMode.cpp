#include "LoadingMode.h"

#include "Engine/Data/Localization.h"
#include "Engine/Interface/Label.h"
#include "Maps.h"
#include "ModeController.h"
#include "ModeRules.h"

// A place that is called like its mode has said it already.
void LoadingMode::OnActivated() {
    const std::string &map = ModeController::CurrentMap, title = ModeController::Rules().title;
    const bool isSaid = title.empty() || (Maps::MapExistInGameData(map) && Maps::Get(map).LocalizationKey == title);
    Object()->Child("Mode")->Get<Label>()->SetText(isSaid ? "" : Localization::Text(title));
}
