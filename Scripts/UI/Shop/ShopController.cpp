/*
 * Leads through the shop in two steps, from the pages of a category to the items of a page. The
 * state is _category and _pageName: an empty page name means that the list of pages is seen.
 * OnCategoryChose must come before OnPageChange, since a page is looked up within the current
 * category. A chosen slot goes to the details, and when these report a change, the slots draw
 * themselves again.
 */
#include "ShopController.h"

#include <algorithm>

#include "BankPanel.h"
#include "Engine/Data/Localization.h"
#include "ItemLoader.h"
#include "MainScreenController.h"
#include "ModeController.h"
#include "PropManager.h"
#include "ShopNotifier.h"
#include "ShopPage.h"

void ShopController::OnCreated() {
    instance = this;
    for (const Category& category : _categories) category.button->onClick.Add({this, [this, name = category.name] { OnCategoryChose(name); }});
    _details->onChanged.Add({this, &ShopController::Refresh});
}
void ShopController::OnShow() {
    // The base version is called because the one of this class would only step back if a page were
    // open.
    if (ModeController::IsInBattle) return MenuBase::Close();
    if (MainScreenController::Instance) MainScreenController::Instance->OnBattleChest();
    // The first category is read even when a parameter names another, so _categories must not be
    // empty.
    OpenShop(Params().At<std::string>(0, _categories[0].name), Params().At<std::string>(1));
}
void ShopController::OnHide() { MainScreenController::SwitchToGarage(); }
void ShopController::OpenShop(const std::string& category, const std::string& page) {
    OnCategoryChose(category);
    if (!page.empty()) OnPageChange(page);
}

void ShopController::OnCategoryChose(const std::string& categoryName) {
    const auto chosen = std::ranges::find(_categories, categoryName, &Category::name);
    // An unknown name leaves everything as it was, the old category included.
    if (chosen == _categories.end()) return Log::Warning("Grid " + categoryName + " not found");
    _category = categoryName;
    // From here on Close leaves the shop instead of stepping back.
    _pageName.clear();
    for (const Category& category : _categories) category.button->SetKind(category.name == _category ? "primary" : "secondary");
    _title->SetText(Localization::Text(chosen->title));
    _details->ShowText(Localization::Text(chosen->title), Localization::Text(chosen->text));
    _stage->ShowPlayer();
    _slotsScroll->SetActive(false);
    _pagesScroll->SetActive(true);
    PropManager::DestroyAllChildren(_slots);
    PropManager::DestroyAllChildren(_pageCards);
    for (const Page& page : _pages) {
        if (page.category != _category) continue;
        const Ref<SceneObject> card = Copy(_pageCard, _pageCards);
        card->Get<ShopPage>()->Show(_category, page.name, Localization::Text(page.title));
        // The name is captured by value, so the handler does not depend on the loop's reference.
        card->Get<Button>()->onClick.Add({this, [this, name = page.name] { OnPageChange(name); }});
    }
    UpdateNotifics();
}

// Blueprints are sold in packs, by the bank.
void ShopController::OnPageChange(const std::string& pageName) {
    if (pageName == "Blueprints") return MenuEvents::OpenMenuEvent(MenuType::Bank, {BankPanel::Goods::Blueprints});
    // Both parts are compared, so two categories may have pages of the same name.
    const auto page = std::ranges::find_if(_pages, [&](const Page& one) { return one.category == _category && one.name == pageName; });
    if (page == _pages.end()) return Log::Warning("There is no page " + pageName + " in " + _category);
    _pageName = pageName;
    _title->SetText(Localization::Text(page->title));
    _pagesScroll->SetActive(false);
    _slotsScroll->SetActive(true);
    SetSlotsGrid();
}

void ShopController::SetSlotsGrid() {
    const std::vector<ShopItem> items = ItemLoader::GetPage(_category, _pageName);
    PropManager::DestroyAllChildren(_slots);
    for (const ShopItem& item : items) {
        const Ref<SceneObject> made = Copy(_slot, _slots);
        const Ref<ShopSlot> slot = made->Get<ShopSlot>();
        // Whether it is new must be asked before Watch below stores the items as seen; otherwise
        // no slot would get its mark.
        slot->SetItem(item, ShopNotifier::IsNew(item));
        made->Get<Button>()->onClick.Add({this, [this, slot] { Select(slot); }});
    }
    ShopNotifier::Watch(items);
    // After Watch, so the category buttons no longer count what has just been laid out.
    UpdateNotifics();
    _slots->GetAbove<ScrollView>()->Reset();
    // The first item is chosen at once. An empty page leaves the details with the text of the
    // category.
    if (_slots->ChildCount()) Select(_slots->Child(0)->Get<ShopSlot>());
}
void ShopController::Select(const Ref<ShopSlot>& slot) {
    for (const Ref<SceneObject>& one : _slots->Children()) one->Get<ShopSlot>()->SetSelected(one == slot->Object());
    _details->Show(slot->Item());
}
void ShopController::Refresh() {
    for (const Ref<SceneObject>& one : _slots->Children()) one->Get<ShopSlot>()->UpdateSlotAppearance();
}

void ShopController::UpdateNotifics() {
    for (const Category& category : _categories) category.button->Object()->Child("new")->SetActive(ShopNotifier::IsAnyNew(category.name));
}

void ShopController::Close() {
    // With a page open, choosing the same category again clears the page name, so the next Close
    // really closes.
    if (_pageName.empty()) return MenuBase::Close();
    OnCategoryChose(_category);
}
