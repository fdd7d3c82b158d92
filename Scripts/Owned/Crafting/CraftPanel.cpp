/*
 * Runs the crafting window, which is the garage's list of blueprints outside a match and a quick
 * panel at the side during one. Clicks and tabs lead to Choose, which marks a cell and calls
 * UpdatePanel; changes of blueprints or materials call UpdatePanel too, so what is shown follows
 * the data. BestOf picks the cell to offer, by the values of WorthOf. Crafting goes through
 * FastUpgrade, upgrading through the item itself.
 */
#include "CraftPanel.h"

#include "BattleRoyaleResources.h"
#include "BlueprintController.h"
#include "CommandKeys.h"
#include "Engine/Data/Localization.h"
#include "Engine/Input/Input.h"
#include "Engine/Interface/Panel.h"
#include "Engine/Interface/TouchArea.h"
#include "Engine/Sound/Sounds.h"
#include "Events.h"
#include "FastUpgrade.h"
#include "KeyInputKeeper.h"
#include "Messages.h"
#include "PrizeType.h"
#include "RunningMatch.h"

using BattleRoyale::Item;

static bool InMatch() { return RunningMatch::IsOn(); }

void CraftPanel::OnCreated() {
    for (const Ref<SceneObject>& page : _pages)
        for (const Ref<VisualItem>& item : page->GetAllBelow<VisualItem>())
            item->Object()->Get<Button>()->onClick.Add({this, [this, item] { OnItemClick(item); }});
    BlueprintController::onChanged.Add({this, &CraftPanel::UpdatePanel});
    BattleRoyaleResources::onChanged.Add({this, &CraftPanel::UpdatePanel});
    Events::onMyPlayerDeath.Add({this, &CraftPanel::Close});
    Start(ListenToKeys());
}
// There is a side window only in a match; elsewhere it is null.
Ref<Widget> CraftPanel::SideWindow() const { return InMatch() ? _window->Get<Widget>() : nullptr; }
void CraftPanel::StandAtTheSide() {
    _title->SetText(Localization::Text("craft.title.battle"));
    const bool isPhone = Input::IsPhoneLike();
    // On a phone the window moves to a place of its own, which is enlarged, and the panel's touch
    // area is switched off.
    _window->SetParent(isPhone ? _forThumbs : _inBattle, Keep::Nothing);
    _forThumbs->SetActive(isPhone);
    _forThumbs->SetLocalScale(Vector3::One * 1.1f);
    Object()->Get<TouchArea>()->SetEnabled(!isPhone);
    Object()->Get<Panel>()->scrim = 0;
}
// Not yet in the frame in which it was opened: that was by the same key.
Routine CraftPanel::ListenToKeys() {
    do {
        co_await NextFrame();
        // In a match this key does the same as the create button, for as long as the panel is
        // open.
        if (InMatch() && CommandKeys::WentDown("Jump")) OnCreateItemClick();
    } while (!CommandKeys::WentDown("Craft"));
    Input::Take(KeyInputKeeper::GetKeyCode("Craft"));
    Close();
}
void CraftPanel::OnClick() {
    if (InMatch()) Close();
}

// --- What is shown

// What can be done now comes first, and of that what one press of a key would make. Then comes what could be next.
static int WorthOf(const Ref<VisualItem>& cell) {
    constexpr int first = 10, ready = 2;
    const Item* const item = cell->DataItem();
    if (!item) return -1;
    if (cell->IsReady()) return InMatch() && item == FastUpgrade::Next(item->type) ? first : ready + item->rank;
    const Item* const below = BlueprintController::Instance().GetItem(item->type, item->slot, item->rank - 1);
    const bool isNext = !item->created && !item->isDeprecated() && (!below || below->created);
    return isNext && item->isUnlocked();
}
// Of equal cells the first wins. A page needs at least one cell, since the result is used without
// asking.
Ref<VisualItem> CraftPanel::BestOf(int tab) const {
    const auto items = _pages[size_t(tab)]->GetAllBelow<VisualItem>();
    return *std::ranges::max_element(items, {}, &WorthOf);
}

void CraftPanel::OnShow() {
    if (InMatch()) StandAtTheSide();
    // The condition serves as the number of the tab: 1 only if something is ready there and
    // nothing on 0, else 0.
    _tabs->Select(BestOf(1)->IsReady() && !BestOf(0)->IsReady());
    UpdatePanel();
}
// In a match there is nothing to say about what he can't craft, or has no more use for.
void CraftPanel::OnItemClick(const Ref<VisualItem>& item) {
    if (!InMatch() || (item->DataItem()->isUnlocked() && !item->DataItem()->isDeprecated())) Choose(item);
}
void CraftPanel::ShowBest(int tab) { Choose(BestOf(tab)); }
void CraftPanel::ShowMaterials() { Choose({}); }
// An empty reference takes the choice away. The old cell is unmarked first, so choosing the same
// one again leaves it marked.
void CraftPanel::Choose(const Ref<VisualItem>& item) {
    if (_chosen) _chosen->SetSelected(false);
    _chosen = item;
    if (_chosen) _chosen->SetSelected(true);
    UpdatePanel();
}
void CraftPanel::UpdatePanel() {
    _costs->Object()->SetActive(InMatch() && _chosen);
    _details->Object()->SetActive(!InMatch() && _chosen);
    _hint->SetActive(!InMatch() && !_chosen);
    // Before the return below, so that the badges are also right while nothing is chosen.
    for (size_t tab = 0; tab < _badges.size(); tab++) _badges[tab]->SetActive(BestOf(int(tab))->IsReady());
    if (!_chosen || !_chosen->DataItem()) return;
    if (InMatch()) _costs->Show(*_chosen->DataItem());
    else _details->Show(*_chosen->DataItem());
}

// --- What is done

// The next press makes the next one.
void CraftPanel::OnCreateItemClick() {
    Item* const item = _chosen ? _chosen->DataItem() : nullptr;
    if (!item || !item->ReadyForCreate()) return Sounds::Play(Sound::Find("interface/refused"));
    FastUpgrade::Make(item);
    // Armor is on tab 1, guns on tab 0.
    const int tab = item->type == PrizeType::ARMOR;
    // If nothing more is ready on that tab, the choice stays on what was just made.
    if (BestOf(tab)->IsReady()) ShowBest(tab);
}
void CraftPanel::OnUpgradeItemClick() {
    Item* const item = _chosen ? _chosen->DataItem() : nullptr;
    if (!item) return;
    // Asked before Upgrade, which also answers false when writing isn't allowed; the player would
    // then be told that blueprints are missing.
    if (!BlueprintController::Copy.MayWrite()) return Messages::Show(Localization::Text("shop.loading"), 3);
    if (!item->Upgrade()) return _details->SayWhatIsMissing(*item);
    Sounds::Play(_upgradeSound);
    _details->Celebrate();
}
