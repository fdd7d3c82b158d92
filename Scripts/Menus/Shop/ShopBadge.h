#pragma once
#include "Engine/Engine.h"
#include "ServerCopy.h"
#include "ShopNotifier.h"

// Shows its mark while something in the shop is new for the player.
class ShopBadge : public Component {
    Ref<SceneObject> _badge;

    void OnActivated() override { Start(Look()); }
    Routine Look() {
        _badge->SetActive(false);
        co_await Until([] { return !ServerCopy::IsAnyMissing(); });
        ShopNotifier::CheckItemsForNotifications();
        _badge->SetActive(ShopNotifier::IsAnyNew());
    }

    DESCRIBE(ShopBadge, (Component), (), (_badge))
};
