#pragma once
#include <set>

#include "Engine/Engine.h"
#include "Engine/Interface/Interface.h"
#include "PrizeType.h"
#include "WeaponData.h"

// A slot on the screen of a battle: the weapon or the piece of armor that the player has for
// it. Without one the slot isn't there, or keeps its place faintly; but what he can make is
// seen through, and a press makes it. A corner tells that he can make something better.
class InventorySlot : public Component, public TouchNotices {
public:
    static constexpr HandlerList<int>& onSelect = WeaponData::onSelect;

    std::string ItemName() const;  // "None" without one
    void OnSetupSlots();
    void OnClickItem();
    void SetChosen(bool chosen) const { _face->SetChosen(chosen); }

private:
    PrizeType type = PrizeType::GUN;  // or ARMOR
    int _index = 0;
    bool _keepsPlace = false;
    Ref<Button> _face;
    Ref<TextureWidget> _itemTexture;
    Ref<Label> ammoLabel, _carried;                    // the rounds in it, and those in the pocket
    Ref<SceneObject> cornerCanUpdate, objectNoPrints;  // he could pay for it, but has no blueprint
    std::set<std::string> _alreadyShowed;              // for which he was told so: once for each
    bool _takesRounds = false, _isLast = false;        // nothing is left in the pocket

    void OnCreated() override;
    void OnFirstRun() override { OnSetupSlots(); }
    void OnAfterUpdates() override;
    void OnPress(bool pressed) override {
        if (pressed) OnClickItem();
    }
    void OnSelectItem(int index);
    bool IsEmpty() const;
    void Show(const std::string& item, bool isThere);
    void ShowNothing();

    DESCRIBE(InventorySlot, (Component), (ItemName, OnSetupSlots, OnClickItem),
        (type, _index, _keepsPlace, _face, _itemTexture, ammoLabel, _carried, cornerCanUpdate, objectNoPrints))
};
