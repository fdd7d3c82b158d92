#pragma once
#include "BattleController.h"
#include "MenuBase.h"

// The battle stands still, or goes on behind it when others play too. From here one comes to the options and out,
// and reads how the match stands.
class PauseMenu : public MenuBase {
    Ref<SceneObject> _score;

    void OnShow() override { _score->SetActive(bool(BattleController::GetController())); }

    DESCRIBE(PauseMenu, (MenuBase), (), (_score))
};
