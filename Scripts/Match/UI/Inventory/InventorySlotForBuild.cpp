#include "InventorySlotForBuild.h"

#include "Engine/Interface/Style.h"
#include "ModeController.h"

void InventorySlotForBuild::OnCreated() {
    BuildInGameController::onModeChanged.Add({this, &InventorySlotForBuild::Show});
    BattleRoyaleResources::onChanged.Add({this, &InventorySlotForBuild::Show});
}

void InventorySlotForBuild::Show() {
    if (!IsActive()) return;
    const BuildInGameElementData block = BuildInGameController::GetElements()[size_t(_index)];
    _itemTexture->SetTexture(Texture::Load(block.Icon()));
    _cost->Object()->SetActive(ModeController::isBattleRoyale);  // elsewhere blocks cost nothing
    _cost->SetText(std::to_string(block.needResources[size_t(BattleRoyaleResources::ResType::WOOD)]));
    _cost->SetColor(Style::ColorOf(BattleRoyaleResources::Instance().EnoughRes(block.needResources) ? "text" : "danger text"));
    _face->SetChosen(BuildInGameController::LastBuildSlot == _index);
}
