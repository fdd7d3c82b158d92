#pragma once
#include "BattleRoyaleController.h"
#include "BuildInGameController.h"
#include "GlobalVariables.h"
#include "ModeController.h"

// Shows what one builds with, where and while he may.
class ForBuilders : public Component {
    std::vector<Ref<SceneObject>> _parts;

    void OnActivated() override { Show(); }
    void OnFrame() override { Show(); }
    void Show() const {
        const bool plays = ModeController::isBattleRoyale ? BattleRoyaleController::IsPlayerFighting() : !GlobalVariables::isDead;
        for (const Ref<SceneObject>& part : _parts) part->SetActive(plays && BuildInGameController::instance);
    }

    DESCRIBE(ForBuilders, (Component), (), (_parts))
};
