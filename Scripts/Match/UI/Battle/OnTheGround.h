#pragma once
#include "BattleRoyaleController.h"

// Shows what only those need who fight on the island: not in the air, and not the dead.
class OnTheGround : public Component {
    std::vector<Ref<SceneObject>> _parts;

    void OnActivated() override { Show(); }
    void OnFrame() override { Show(); }
    void Show() const {
        for (const Ref<SceneObject>& part : _parts) part->SetActive(BattleRoyaleController::IsPlayerFighting());
    }

    DESCRIBE(OnTheGround, (Component), (), (_parts))
};
