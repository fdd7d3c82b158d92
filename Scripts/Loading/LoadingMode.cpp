/*
 * Puts a translated text on the label for death match and team battle; in other modes the object
 * goes inactive.
 */
#include "LoadingMode.h"

#include "Engine/Data/Localization.h"
#include "Engine/Interface/Label.h"
#include "ModeController.h"

void LoadingMode::OnCreated() {
    const int mode = ModeController::ModeGame();
    const char* const key = mode == int(GameMode::DeathMatch) ? "0087" : mode == int(GameMode::TeamBattle) ? "0088" : nullptr;
    if (!key) return Object()->SetActive(false);
    Object()->Child("Mode")->Get<Label>()->SetText(Localization::Text(key));
}
