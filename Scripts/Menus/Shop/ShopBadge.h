#pragma once
#include "Engine/Engine.h"
#include "PopupWindowsController.h"
#include "ServerCopy.h"
#include "ShopNotifier.h"

// Shows its mark while something in the shop is new for the player. A window may have paid him, or shown him what was.
class ShopBadge : public Component {
    Ref<SceneObject> _badge;

    void OnActivated() override { Start(Look()); }
    Routine Look() {
        _badge->SetActive(false);
        co_await Until([] { return !ServerCopy::IsAnyMissing(); });
        while (true) {
            ShopNotifier::CheckItemsForNotifications();
            _badge->SetActive(ShopNotifier::IsAnyNew());
            co_await Until([] { return !PopupWindowsController::IsScreenFree(); });
            co_await Until(&PopupWindowsController::IsScreenFree);
        }
    }

    DESCRIBE(ShopBadge, (Component), (), (_badge))
};
