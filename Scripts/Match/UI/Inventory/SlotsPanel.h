#pragma once
#include "InventorySlot.h"

// The row of slots. The chosen one grows, and the others make room;
// or it only grows upward, so that each stays where a thumb knows it.
class SlotsPanel : public Component {
public:
    int SelectedSlotIndex = -1;
    void ChooseSlot(int slot);
    Ref<InventorySlot> GetSelectedSlot() const {
        return SelectedSlotIndex >= 0 ? _slots[size_t(SelectedSlotIndex)] : nullptr;
    }

private:
    float _chosenSize = 95, _unchosenSize = 66;
    float _narrow = 1;  // share of both on a narrow screen
    bool _onlyUpward = false;
    std::vector<Ref<InventorySlot>> _slots;
    std::vector<float> _sizes;
    float _share = 1;  // as the screen is now
    bool _changes = false;

    void OnCreated() override;
    void OnFirstRun() override { Refresh(); }
    void OnAfterUpdates() override;
    void Refresh();
    void ShowWeapon(const std::string& weapon);

    DESCRIBE(SlotsPanel, (Component), (SelectedSlotIndex, ChooseSlot),
        (_chosenSize, _unchosenSize, _narrow, _onlyUpward, _slots))
};
