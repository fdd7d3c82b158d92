/*
 * Keeps the button in step with what FastUpgrade::Next offers, and makes that item on a click or a
 * key press. Changes of resources, blueprints or health lead to Refresh. OnClick asks Next again
 * instead of relying on the item shown.
 */
#include "FastUpgradeButton.h"

#include "BattleRoyaleResources.h"
#include "BlueprintController.h"
#include "CommandKeys.h"
#include "Engine/Data/Localization.h"
#include "Engine/Sound/Sounds.h"
#include "Events.h"
#include "FastUpgrade.h"
#include "Messages.h"
#include "PrizeManager.h"

void FastUpgradeButton::OnCreated() {
    BattleRoyaleResources::onChanged.Add({this, &FastUpgradeButton::Refresh});
    BlueprintController::onChanged.Add({this, &FastUpgradeButton::Refresh});
    Events::onHealthChanged.Add({this, &FastUpgradeButton::Refresh});
    // The sound hangs on onMade and not on OnClick, so it is heard for whatever FastUpgrade::Make
    // has made, whoever called it.
    FastUpgrade::onMade.Add({this, [this](const BattleRoyale::Item&) { Sounds::Play(_clipCreate); }});
}

// In a menu the key means something else.
void FastUpgradeButton::OnFrame() {
    if (CommandKeys::areForBattle && CommandKeys::WentDown("Upgrade")) OnClick();
}
void FastUpgradeButton::OnClick() {
    constexpr float stays = 3;  // seconds
    if (BattleRoyale::Item* const next = FastUpgrade::Next()) return FastUpgrade::Make(next);
    Sounds::Play(Sound::Find("interface/refused"));
    // Outside of a fight the refusal is only heard; the message would make no sense there.
    if (!FastUpgrade::IsPossible()) return;
    Messages::Show(Localization::Text(FastUpgrade::TakesMaterials() ? "1052" : "craft.nothing"), stays);
}

void FastUpgradeButton::Refresh() {
    // The exchange returns the old name, while the right side refers to _shown and is read after
    // the change, so old and new are compared. No item counts as an empty name.
    const BattleRoyale::Item* const next = FastUpgrade::Next();
    // It goes first, so that another one is seen to come.
    if (std::exchange(_shown, next ? next->name : "") != _shown) objectButton->SetActive(false);
    objectButton->SetActive(next);
    if (!next) return;
    // Ranks count from 0 and the kinds from 1: rank 0 takes "slot 1".
    _face->SetKind("slot " + std::to_string(next->rank + 1));
    _item->SetTexture(PrizeManager::GetTexture(next->type, next->name));
    _heals->SetActive(FastUpgrade::Heals(*next));
}
