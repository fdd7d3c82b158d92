/*
 * Draws one block's icon, price and chosen state from the building data, again on each change of
 * mode or resources.
 */
#include "InventorySlotForBuild.h"

#include "Engine/Interface/Style.h"

void InventorySlotForBuild::OnCreated() {
    BuildInGameController::onModeChanged.Add({this, &InventorySlotForBuild::Show});
    BattleRoyaleResources::onChanged.Add({this, &InventorySlotForBuild::Show});
}

void InventorySlotForBuild::Show() {
    // The events also reach slots that are hidden; those catch up in OnActivated.
    if (!IsActive()) return;
    const BuildInGameElementData block = BuildInGameController::GetElements()[size_t(_index)];
    _itemTexture->SetTexture(Texture::Load(block.Icon()));
    const int cost = block.needResources[size_t(BattleRoyaleResources::ResType::WOOD)];
    _cost->Object()->SetActive(cost > 0);
    _cost->SetText(std::to_string(cost));
    // The whole list of needs is passed, not just the wood that the label shows.
    const bool isEnough = BattleRoyaleResources::Instance().EnoughRes(block.needResources);
    _cost->SetColor(Style::ColorOf(isEnough ? "text" : "danger text"));
    _face->SetChosen(BuildInGameController::LastBuildSlot == _index);
}
