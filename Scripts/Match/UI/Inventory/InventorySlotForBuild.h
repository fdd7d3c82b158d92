#pragma once
#include "BuildInGameController.h"
#include "Engine/Interface/Interface.h"

// A block that the player can build, and the wood that it takes: red when he has less. A press chooses it.
class InventorySlotForBuild : public Component, public TouchNotices {
    int _index = 0;
    Ref<Button> _face;
    Ref<TextureWidget> _itemTexture;
    Ref<Label> _cost;

    void OnCreated() override;
    void OnActivated() override { Show(); }
    void Show();
    void OnPress(bool pressed) override {
        if (pressed && BuildInGameController::instance) BuildInGameController::instance->SelectElement(_index);
    }

    DESCRIBE(InventorySlotForBuild, (Component), (), (_index, _face, _itemTexture, _cost))
};
