/*
 * A slot is drawn from two things: the item that the player has, and the candidate that
 * FastUpgrade names for its place. Changes of weapons, blueprints or resources draw it anew, while
 * the rounds are read each frame. A press on a weapon slot goes out through onSelect, which the
 * slot itself hears too, and there an empty one tries to make its candidate; an armor slot calls
 * Make directly.
 */
#include "InventorySlot.h"

#include "Ammo.h"
#include "ArmorController.h"
#include "BattleRoyaleResources.h"
#include "BlueprintController.h"
#include "Engine/Data/GameData.h"
#include "FastUpgrade.h"
#include "Inventory.h"
#include "ModeController.h"
#include "ModeRules.h"
#include "PrizeManager.h"
#include "PrizeType.h"
#include "ShopItem.h"

void InventorySlot::OnCreated() {
    WeaponData::onChanged.Add({this, &InventorySlot::OnSetupSlots});
    BlueprintController::onChanged.Add({this, &InventorySlot::OnSetupSlots});
    BattleRoyaleResources::onChanged.Add({this, &InventorySlot::OnSetupSlots});
    // Armor slots stay out of it: the number sent is that of a weapon slot, and theirs could be
    // the same.
    if (type == PrizeType::GUN) onSelect.Add({this, &InventorySlot::OnSelectItem});
}

std::string InventorySlot::ItemName() const {
    if (type == PrizeType::GUN) return WeaponData::Instance().currentWeapons[size_t(_index)];
    const std::string piece = ArmorController::Instance()->curSet().GetKeyInSlot(ArmorSlot(_index));
    // Gives missing armor the same name as a missing weapon, so that IsEmpty holds for both types.
    return piece.empty() ? WeaponData::None : piece;
}
bool InventorySlot::IsEmpty() const { return ItemName() == WeaponData::None; }

void InventorySlot::OnSetupSlots() {
    const BattleRoyale::Item* const next = FastUpgrade::Candidate(type, _index);
    const bool isEmpty = IsEmpty(), isReady = next && next->ReadyForCreate();
    Object()->SetActive(!isEmpty || isReady || _keepsPlace);
    // If the slot is empty here, isReady must be true, so next isn't null when its name is read.
    if (!isEmpty || isReady) Show(isEmpty ? next->name : ItemName(), !isEmpty);
    else ShowNothing();
    // An arrow on each slot would say nothing.
    if (cornerCanUpdate) cornerCanUpdate->SetActive(isReady && next == FastUpgrade::Next(type));
    const bool lacksPrints = next && !isReady && !isEmpty;
    // insert reports true only for a name not yet in the set, so each candidate raises the mark
    // once. Without a mark object nothing is noted.
    if (objectNoPrints && lacksPrints && _alreadyShowed.insert(next->name).second) objectNoPrints->SetActive(true);
}
void InventorySlot::ShowNothing() {
    _face->SetKind("slot empty");
    _takesRounds = false;
    _itemTexture->SetAlpha(0);
    Object()->Get<Widget>()->SetAlpha(0.4f);
}
void InventorySlot::Show(const std::string& item, bool isThere) {
    constexpr int ranks = 5;
    // What the player has brought has the color that it has in the shop.
    const bool isFound = ModeController::Rules().bringsNothing;
    const int rank = isFound ? GameData::Whole(item, "Rank") : ShopItem(type, item).Grade();
    // A rank beyond the range takes the nearest face: 0 gives "slot 1", 7 gives "slot 5".
    _face->SetKind(isThere ? "slot " + std::to_string(Clamp(rank, 1, ranks)) : "slot empty");
    // An AmmoMax of -1 means that no rounds are shown; neither are they for an item that could
    // only be made.
    _takesRounds = isThere && type == PrizeType::GUN && GameData::Whole(item, "AmmoMax") != -1;
    _itemTexture->SetTexture(PrizeManager::GetTexture(type, item));
    _itemTexture->SetAlpha(isThere ? 1 : 0.6f);
    Object()->Get<Widget>()->SetAlpha(1);
}

void InventorySlot::OnAfterUpdates() {
    if (!ammoLabel) return;
    const auto loaded = Ammo::clipCounts.find(ItemName()), carried = Ammo::ammoCounts.find(ItemName());
    const bool isKnown = _takesRounds && loaded != Ammo::clipCounts.end();
    // No entry, or a negative one, counts as none: with 12 loaded the labels read "12" and "/0",
    // in red.
    const int left = carried == Ammo::ammoCounts.end() ? 0 : std::max(0, int(carried->second));
    ammoLabel->SetText(isKnown ? std::to_string(loaded->second) : "");
    _carried->SetText(isKnown ? "/" + std::to_string(left) : "");
    const bool isLast = isKnown && left == 0;
    if (std::exchange(_isLast, isLast) != isLast) ammoLabel->SetColor(isLast ? Color{1, 0, 0, 1} : Color::White);
}

// --- Pressed

void InventorySlot::OnClickItem() {
    if (type == PrizeType::GUN) onSelect(_index);
    else FastUpgrade::Make(FastUpgrade::Candidate(type, _index));
}
// Whoever takes a weapon that he could make makes it.
void InventorySlot::OnSelectItem(int index) {
    // Each weapon slot hears each choice; only the empty one with this number goes on.
    if (index != _index || !IsEmpty()) return;
    FastUpgrade::Make(FastUpgrade::Candidate(type, _index));
    // Sent again, since the first choice found the slot empty. This ends after one round, because
    // the slot is filled by then. If nothing was made, it isn't sent.
    if (!IsEmpty()) onSelect(_index);
}
