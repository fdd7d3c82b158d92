#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/Interface.h"

// A slot of the bar below: the weapon that the player has for it, and the rounds in it. Without one the slot isn't there.
class InventorySlot : public Component, public TouchNotices {
public:
    static inline HandlerList<int> onSelect;  // the slot, from 0

    const std::string& ItemName() const;  // "None" without one
    void OnSetupSlots();
    void OnClickItem() { onSelect(_index); }
    void SetChosen(bool chosen) const { _face->SetChosen(chosen); }

private:
    int _index = 0;
    Ref<Button> _face;
    Ref<TextureWidget> _itemTexture;
    Ref<Label> ammoLabel;
    bool _takesRounds = false, _isLast = false;  // nothing is left in the pocket

    void OnAfterUpdates() override;
    void OnPress(bool pressed) override {
        if (pressed) OnClickItem();
    }

    DESCRIBE(InventorySlot, (Component), (ItemName, OnSetupSlots, OnClickItem), (_index, _face, _itemTexture, ammoLabel))
};
