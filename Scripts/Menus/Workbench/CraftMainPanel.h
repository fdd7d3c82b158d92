#pragma once
#include "Engine/Interface/Interface.h"
#include "MenuController.h"

// The garage's view of the map builder: the map that the player has built, the blocks that he takes into battles, and
// the ways into the builder, the shop of blocks and a room on his map.
class CraftMainPanel : public Component {
public:
    void OnBuilderClick();
    void OnRoomClick();
    void Close();  // back to the garage

private:
    Ref<Label> _name, _state;
    Ref<TextureWidget> _preview;
    Ref<SceneObject> _funds;                  // menus have their own
    std::vector<Ref<TextureWidget>> _blocks;  // by their places in a battle

    void OnCreated() override;
    void OnActivated() override;
    void OnFrame() override { _funds->SetActive(!MenuController::IsAnyOpened()); }
    Routine ShowMap();
    void ShowBlocks();

    DESCRIBE(
        CraftMainPanel, (Component), (OnBuilderClick, OnRoomClick, Close), (_name, _state, _preview, _funds, _blocks))
};
