#pragma once
#include <algorithm>

#include "BlueprintController.h"
#include "Engine/Engine.h"

// Shows its mark while the player has the blueprints to upgrade something.
class UpgradeBadge : public Component {
    Ref<SceneObject> _badge;

    void OnCreated() override { BlueprintController::onChanged.Add({this, &UpgradeBadge::Look}); }
    void OnActivated() override { Look(); }
    void Look() {
        const auto& items = BlueprintController::Instance().MyItemsData();
        _badge->SetActive(std::ranges::any_of(items, &BattleRoyale::Item::MayUpgrade));
    }

    DESCRIBE(UpgradeBadge, (Component), (), (_badge))
};
