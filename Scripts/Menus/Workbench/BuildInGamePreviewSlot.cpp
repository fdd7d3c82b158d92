/*
 * Adds to the basic slot what blocks of battles need: marks for owned, chosen and locked by level.
 * A press chooses an owned block, and otherwise leads to the purchase of one block or to the menu
 * that also offers its set.
 */
#include "BuildInGamePreviewSlot.h"

#include "BlockShop.h"
#include "MenuEvents.h"
#include "MenuType.h"
#include "UserCraftItems.h"

void BuildInGamePreviewSlot::Show() {
    ElementPreviewSlot::Show();
    // An owned block is never shown as locked, whatever the level.
    const int closedUntil = IsOwned() ? 0 : BlockShop::ClosedUntil(*_item);
    // Replaces the count that the base has just written.
    _labelCount->SetText("∞");
    _labelPrice->Object()->SetActive(!IsOwned());
    _owned->SetActive(IsOwned());
    _selector->SetActive(IsOwned() && UserCraftItems::Chosen(_item->slot) == _item->id);
    _disableByLevel->SetActive(closedUntil > 0);
    if (closedUntil) _labelPrice->BlockByLevel(closedUntil);
}

void BuildInGamePreviewSlot::OnPressBuy() {
    if (IsOwned()) return UserCraftItems::Choose(_item->slot, _item->id);
    if (BlockShop::ClosedUntil(*_item)) return;
    // The one missing block must be this one, so no set is left to offer.
    if (BlockShop::Missing(BlockShop::SetOf(*_item)).size() == 1) return ElementPreviewSlot::OnPressBuy();
    MenuEvents::OpenMenuEvent(MenuType::BuyBuildInGameModules, {_item->id});
}
