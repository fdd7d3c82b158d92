/*
 * Shows one weapon of the player in the bar. OnSetupSlots sets the look and notes whether the
 * weapon takes rounds; OnAfterUpdates reads that note when it writes the label.
 */
#include "InventorySlot.h"

#include "Ammo.h"
#include "PrizeManager.h"
#include "PropManager.h"
#include "WeaponData.h"

const std::string& InventorySlot::ItemName() const { return WeaponData::Instance().currentWeapons[size_t(_index)]; }

void InventorySlot::OnSetupSlots() {
    const bool isThere = !WeaponData::IsSlotEmpty(_index);
    Object()->SetActive(isThere);
    if (!isThere) return;
    constexpr int tiers = 5;
    _face->SetKind("slot " + std::to_string(Clamp(PropManager::GameDataGetInt(ItemName(), "Tier"), 1, tiers)));
    _takesRounds = PropManager::GameDataGetInt(ItemName(), "AmmoMax") != -1;
    _itemTexture->SetTexture(PrizeManager::GetTexture(PrizeType::GUN, ItemName()));
}

void InventorySlot::OnAfterUpdates() {
    const auto loaded = Ammo::clipCounts.find(ItemName()), carried = Ammo::ammoCounts.find(ItemName());
    const bool isKnown = _takesRounds && loaded != Ammo::clipCounts.end();
    ammoLabel->SetText(isKnown ? std::to_string(loaded->second) : "");
    // A weapon without an entry among the carried rounds counts as having none.
    const bool isLast = isKnown && (carried == Ammo::ammoCounts.end() || carried->second <= 0);
    // The exchange stores the new state and returns the old one, so the color is set only when it
    // changes.
    if (std::exchange(_isLast, isLast) != isLast) ammoLabel->SetColor(isLast ? Color{1, 0, 0, 1} : Color::White);
}
