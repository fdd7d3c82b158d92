#pragma once
#include "Engine/Interface/Interface.h"

// Shows the item that the player can make at once, and makes it: by
// its key, so that he needn't let go of the mouse, or under his thumb.
class FastUpgradeButton : public Component {
public:
    void OnClick();

private:
    Ref<SceneObject> objectButton, _heals;
    Ref<Button> _face;
    Ref<TextureWidget> _item;
    const Sound* _clipCreate = nullptr;
    std::string _shown;  // the item

    void OnCreated() override;
    void OnActivated() override { Refresh(); }
    void OnFrame() override;
    void Refresh();

    DESCRIBE(FastUpgradeButton, (Component), (OnClick), (objectButton, _heals, _face, _item, _clipCreate))
};
