#pragma once
#include "ElementPreviewSlot.h"

// A block of battles in the shop. Of each form the player has one
// that he builds with: pressing another one of his takes that.
class BuildInGamePreviewSlot : public ElementPreviewSlot {
public:
    void OnPressBuy() override;

private:
    Ref<SceneObject> _selector, _owned, _disableByLevel;

    void Show() override;
    int Grade() const override { return int(_item->set) + 1; }

    DESCRIBE(BuildInGamePreviewSlot, (ElementPreviewSlot), (), (_selector, _owned, _disableByLevel))
};
