#include "VisualItem.h"

#include "BattleRoyaleResources.h"
#include "BlueprintController.h"
#include "PrizeManager.h"
#include "RunningMatch.h"

BattleRoyale::Item* VisualItem::DataItem() const {
    return BlueprintController::Instance().GetItem(type, indexRow, indexColumn);
}
bool VisualItem::IsReady() const {
    const BattleRoyale::Item* const item = DataItem();
    return item && (RunningMatch::IsOn() ? item->ReadyForCreate() : item->MayUpgrade());
}

void VisualItem::OnCreated() {
    if (!DataItem()) return Object()->SetActive(false);
    texture->SetTexture(PrizeManager::GetTexture(type, DataItem()->name));
    BlueprintController::onChanged.Add({this, &VisualItem::Setup});
    BattleRoyaleResources::onChanged.Add({this, &VisualItem::Setup});
}

// In a match what he has bears a check mark, and what he has no more use for is as dark as what he has no blueprint of.
void VisualItem::Setup() {
    if (!DataItem()) return;
    const BattleRoyale::Item& item = *DataItem();
    const bool inMatch = RunningMatch::IsOn(), isOver = item.isDeprecated();
    _lock->SetActive(!item.isUnlocked() && !isOver);
    _created->SetActive(inMatch && item.created && !isOver);
    _ready->SetActive(IsReady());
    labelLevel->SetText(item.isUnlocked() && !inMatch ? std::to_string(item.level) : "");
    constexpr float dark = 0.4f, waiting = 0.7f;
    texture->SetAlpha(isOver || !item.isUnlocked() ? dark : inMatch && !item.created && !IsReady() ? waiting : 1);
}
