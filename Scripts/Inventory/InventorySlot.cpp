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
    _itemTexture->SetTexture(PrizeManager::GetTexture(PrizeType::GUN, ItemName()));
}

void InventorySlot::OnAfterUpdates() {
    const auto loaded = Ammo::clipCounts.find(ItemName());
    const bool takesRounds = loaded != Ammo::clipCounts.end() && PropManager::GameDataGetInt(ItemName(), "AmmoMax") != -1;
    ammoLabel->SetText(takesRounds ? std::to_string(loaded->second) : "");
    if (takesRounds) ammoLabel->SetColor(Ammo::ammoCounts[ItemName()] > 0 ? Color::White : Color{1, 0, 0, 1});
}
