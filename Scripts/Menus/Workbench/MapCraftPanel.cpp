/*
 * Refills the grid on each tab press with one slot per block on that shelf; tab 0 has its own
 * template and hint.
 */
#include "MapCraftPanel.h"

#include "BlockShop.h"
#include "BuildInGamePreviewSlot.h"
#include "ObjectTrees.h"

void MapCraftPanel::OnTabClick(int tab) {
    ObjectTrees::DestroyAllChildren(_grid);
    _hint->SetActive(tab == 0);
    for (const BlocksParamsItem* const block : BlockShop::OnShelf(tab))
        Copy(tab == 0 ? _templateInGameElement : _templateElement, _grid)->Get<ElementPreviewSlot>()->Setup(*block);
    _grid->GetAbove<ScrollView>()->Reset();
}
