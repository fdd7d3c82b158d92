/*
 * The weapon in hand decides which slot is chosen: its name is looked up among the slots' item
 * names. ChooseSlot only notes the choice and sets _changes; OnAfterUpdates then moves the sizes a
 * little each frame until all have arrived, and rests.
 */
#include "SlotsPanel.h"

#include "Events.h"
#include "Inventory.h"
#include "PlayerManager_2.h"
#include "Weapon.h"

void SlotsPanel::OnCreated() {
    WeaponData::onChanged.Add({this, &SlotsPanel::Refresh});
    Events::onWeaponChanged.Add({this, [this](const std::string& weapon) { ShowWeapon(weapon); }});
}

void SlotsPanel::Refresh() {
    const Ref<PlayerManager_2> me = PlayerManager_2::Mine();
    if (const Ref<Weapon> weapon = me ? me->currWeapon : nullptr) ShowWeapon(weapon->Object()->Name());
}
void SlotsPanel::ShowWeapon(const std::string& weapon) {
    const auto slot = std::ranges::find(_slots, weapon, [](const Ref<InventorySlot>& one) { return one->ItemName(); });
    // -1 stands for a weapon that has no slot, and then none is chosen.
    ChooseSlot(slot == _slots.end() ? -1 : int(slot - _slots.begin()));
}

void SlotsPanel::ChooseSlot(int slot) {
    if (slot == SelectedSlotIndex || slot >= int(_slots.size())) return;
    SelectedSlotIndex = slot;
    for (int i = 0; i < int(_slots.size()); i++) _slots[size_t(i)]->SetChosen(i == slot);
    // Only missing entries are filled, so a slot still growing goes on from its present size.
    _sizes.resize(_slots.size(), _unchosenSize);
    _changes = true;
}

void SlotsPanel::OnAfterUpdates() {
    constexpr float length = 0.1f;  // seconds
    const float share = InterfaceRoot::Above(*Object()).IsNarrow() ? _narrow : 1;
    // Before the first choice _sizes is empty, and the loop below must not index it.
    if (std::exchange(_share, share) != share) _changes = !_sizes.empty();
    if (!_changes) return;
    _changes = false;
    // With 95 and 66, a frame of 0.02 seconds allows 5.8 units.
    const float step = (_chosenSize - _unchosenSize) * Time::Delta() / length;
    for (size_t i = 0; i < _slots.size(); i++) {
        const float way = (int(i) == SelectedSlotIndex ? _chosenSize : _unchosenSize) * share - _sizes[i];
        if (way == 0) continue;
        _changes = true;
        _sizes[i] += Clamp(way, -step, step);
        const Ref<Widget> slot = _slots[i]->Object()->Get<Widget>();
        slot->SetWidth(Length::Fixed(_onlyUpward ? _unchosenSize * share : _sizes[i]));
        slot->SetHeight(Length::Fixed(_sizes[i]));
    }
}
