/*
 * Shows in a match what the chosen item takes, or its strength once there is nothing more to make.
 * Show decides between the two, clears the old rows and then adds one for the item below and one
 * for each material needed. Whether the button can be pressed is left to Item::ReadyForCreate.
 */
#include "CraftCosts.h"

#include "ArmorController.h"
#include "BattleRoyaleResources.h"
#include "BlueprintController.h"
#include "Engine/Data/Localization.h"
#include "InfoParameterData.h"
#include "Prize.h"
#include "PrizeManager.h"
#include "PrizeType.h"

using BattleRoyale::Item;

// Having 3 of 5 gives a half transparent picture and a coloured "3/5"; enough gives both plain.
void CraftCost::Show(const Texture& picture, int has, int needed) const {
    const bool isThere = has >= needed;
    icon->SetTexture(picture);
    icon->SetAlpha(isThere ? 1 : 0.5f);
    label->SetText((isThere ? "" : "[f27c60]") + std::to_string(has) + "/" + std::to_string(needed));
}

void CraftCosts::Add(const Texture& picture, int has, int needed) const {
    // Child 0 is the pattern and is never filled itself. The copy is switched on in case the
    // pattern is hidden.
    const Ref<SceneObject> cost = Copy(resources->Child(0), resources);
    cost->SetActive(true);
    cost->Get<CraftCost>()->Show(picture, has, needed);
}

// Null hides the line. Otherwise the gain is over what is worn in the same slot: a piece of 50
// points over one of 30 shows +20, over an empty slot +50.
void CraftCosts::ShowGain(const ArmorItem* piece) const {
    _gain->SetActive(piece);
    if (!piece) return;
    const std::optional<ArmorItem> worn = ArmorController::Instance()->curSet().GetItemInSlot(piece->slot);
    _points->SetText("+" + std::to_string(piece->armorPoints() - (worn ? worn->armorPoints() : 0)));
}

void CraftCosts::ShowStrength(const Item& item) const {
    const bool isArmor = item.type == PrizeType::ARMOR;
    _isMade->SetActive(item.created);
    _powerCaption->SetText(Localization::Text(isArmor ? "Health" : "Power"));
    _power->SetText(std::to_string(item.Power()));
    _range->SetActive(!isArmor);
    _distance->SetText(InfoParameterData::RangeOf(item.name));
}

void CraftCosts::Show(const Item& item) {
    labelTitle->SetText(Prize{.type = item.type, .prizeId = item.name}.GetLocalizedTitle());
    // Goes backwards, so that removing a row doesn't shift those still to come, and stops before
    // the pattern at 0. They must go at once, because new rows are added below.
    for (int i = resources->ChildCount() - 1; i > 0; i--) resources->Child(i)->DestroyNow();

    const BattleRoyaleResources::Amounts cost = BattleRoyaleResources::CostOf(item.name);
    // Nothing is left to craft if he has it, has a better one of its slot, or if it costs nothing
    // and can only be found.
    const bool isOver = item.created || item.isDeprecated() || cost == BattleRoyaleResources::Amounts{};
    _done->SetActive(isOver);
    if (isOver) ShowStrength(item);
    _create->Object()->SetActive(!isOver);
    _create->SetState(item.ReadyForCreate() ? ButtonState::Normal : ButtonState::Disabled);
    ShowGain(isOver || item.type != PrizeType::ARMOR ? nullptr : ArmorController::Find(item.name));
    if (isOver) return;

    // For rank 0 this asks for rank -1, finds nothing, and no row is added. Otherwise the lower
    // item is shown like a material of which one is needed.
    if (const Item* const below = BlueprintController::Instance().GetItem(item.type, item.slot, item.rank - 1))
        Add(PrizeManager::GetTexture(below->type, below->name), below->created, 1);
    for (size_t i = 0; i < cost.size(); i++) {
        if (cost[i] <= 0) continue;
        const auto type = BattleRoyaleResources::ResType(i);
        const Texture icon = Texture::Load(BattleRoyaleResources::IconOf(type));
        Add(icon, BattleRoyaleResources::Instance().GetResByResType(type), cost[i]);
    }
}
