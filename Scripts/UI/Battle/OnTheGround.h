#pragma once
#include "BattleRoyaleController.h"
#include "GlobalVariables.h"

// Shows what only those need who fight on the island: not in the air, and not the dead.
class OnTheGround : public Component {
    std::vector<Ref<SceneObject>> _parts;

    void OnActivated() override { Show(); }
    void OnFrame() override { Show(); }
    void Show() const {
        const Ref<BattleRoyaleController>& match = BattleRoyaleController::instance;
        const bool fights = match && match->IsActive && match->startPlayerState == BattleRoyaleController::StartPlayerState::INBATTLE && !GlobalVariables::isDead;
        for (const Ref<SceneObject>& part : _parts) part->SetActive(fights);
    }

    DESCRIBE(OnTheGround, (Component), (), (_parts))
};
