/*
 * Leads the player through the goods: the shelves of a category, a whole page, and the one slot he
 * looks at. OpenShop narrows from category to page to slot; shelves and pages share one list,
 * which is cleared and filled again through Put. Select joins the marked slot, the details and the
 * scrolling. An empty _pageName means that the shelves are shown, and Back decides by it. Goods
 * that were seen gather in _seen until LeaveCategory hands them to ShopNotifier.
 */
#include "ShopController.h"

#include <algorithm>
#include <cmath>

#include "AnalyticsManager.h"
#include "BankPanel.h"
#include "Engine/Data/Localization.h"
#include "Engine/Input/Input.h"
#include "ItemLoader.h"
#include "MainScreenController.h"
#include "MenuController.h"
#include "MenuType.h"
#include "ModeController.h"
#include "ObjectTrees.h"
#include "PrizeType.h"
#include "ShopNotifier.h"
#include "ShopPage.h"

void ShopController::OnCreated() {
    instance = this;
    // Slots, Clear and the scrolling need the list, so it is looked up before the buttons can lead
    // to them.
    _list = _slots->GetAbove<ScrollView>();
    for (const Category& category : _categories)
        category.button->onClick.Add({this, [this, name = category.name] { OpenShop(name, ""); }});
    _details->onChanged.Add({this, &ShopController::Refresh});
    // All the room that goods and details leave belongs to what is looked at.
    Object()->Child("right side")->Get<Widget>()->left = {Object()->Child("left side"), 1, 16};
    _stage->Object()->Get<Widget>()->bottom = {_details->Object(), 1, 8};
}
void ShopController::OnShow() {
    if (ModeController::IsInBattle) return Close();
    if (MainScreenController::Instance) MainScreenController::Instance->OnBattleChest();
    // Must come before the marks on the category buttons are set, as they ask ShopNotifier what is
    // new.
    ShopNotifier::CheckItemsForNotifications();
    for (const Category& category : _categories)
        category.button->Object()->Child("new")->SetActive(ShopNotifier::IsAnyNew(category.name));
    OpenShop(Params().At<std::string>(0, _categories[0].name), Params().At<std::string>(1));
    // The item is looked for among the slots that OpenShop has just made. If neither the shelves
    // nor the page show it, the selection stays as OpenShop left it.
    const std::vector<Ref<ShopSlot>> slots = Slots();
    const auto keyOf = [](const Ref<ShopSlot>& slot) { return slot->Item().ItemId; };
    const auto asked = std::ranges::find(slots, Params().At<std::string>(2), keyOf);
    if (asked != slots.end()) Select(*asked);
}
void ShopController::OnHide() {
    LeaveCategory();
    MainScreenController::SwitchToGarage();
}
void ShopController::OpenShop(const std::string& category, const std::string& page) {
    constexpr int newcomers = 10;  // matches
    // Counted up to and including the tenth match; from the eleventh on nothing is sent.
    if (category == "Guns" && AnalyticsManager::GetMatchCount() <= newcomers) AnalyticsManager::Event("ShopOpen");
    OnCategoryChose(category);
    if (page.empty()) return;
    const size_t count = ItemLoader::GetPage(_category, page).size();
    // If a page has 9 items and its shelf has room for 6, the page is opened. If it has 5 and they
    // fit, the shelves stay and the first slot of that page is selected.
    if (ShopPage::RoomFor(count) < count) return OnPageChange(page);
    const std::vector<Ref<ShopSlot>> slots = Slots();  // a small page is all there on its shelf
    const auto pageOf = [](const Ref<ShopSlot>& slot) { return slot->Item().ShopCategory; };
    const auto first = std::ranges::find(slots, page, pageOf);
    if (first != slots.end()) Select(*first);
}

void ShopController::OnCategoryChose(const std::string& categoryName) {
    const auto chosen = std::ranges::find(_categories, categoryName, &Category::name);
    if (chosen == _categories.end()) {
        Log::Warning("Grid " + categoryName + " not found");
        // An unknown name leaves an open category as it is. If none is open yet, the first one is
        // taken; its name is in the list, so this calls itself just once.
        if (_category.empty()) OnCategoryChose(_categories[0].name);
        return;
    }
    // Must run before _category changes, because it finds the old button by that name. Choosing
    // the same category again doesn't end the visit, and _seen goes on growing.
    if (categoryName != _category) LeaveCategory();
    _category = categoryName;
    for (const Category& category : _categories)
        category.button->SetKind(category.name == _category ? "primary" : "secondary");
    ShowShelves(*chosen);
    Start(ShowNew());
}
void ShopController::ShowShelves(const Category& category) {
    _pageName.clear();
    _title->SetText(Localization::Text(category.title));
    // This also takes the last item out of the details, so their buttons don't act on something
    // that is no longer selected.
    _details->ShowText(Localization::Text(category.title), Localization::Text(category.text));
    _stage->ShowPlayer();
    Clear();
    for (const ItemLoader::Page& page : ItemLoader::Pages(_category)) {
        const std::vector<ShopItem> items = ItemLoader::GetPage(_category, page.name);
        const Ref<ShopPage> shelf = Copy(_shelf, _shelves)->Get<ShopPage>();
        shelf->Show(Localization::Text(page.title), items.size());
        shelf->All()->onClick.Add({this, [this, name = page.name] { OnPageChange(name); }});
        Put(ItemLoader::PickBest(items, ShopPage::RoomFor(items.size())), shelf->Goods());
    }
}
// What the player has seen there is no longer new. Until now it was marked, so that he finds it.
void ShopController::LeaveCategory() {
    if (_category.empty()) return;
    // The exchange leaves _seen empty for the next category. Watch has to come before IsAnyNew, or
    // the mark would still count what he has just seen.
    ShopNotifier::Watch(std::exchange(_seen, {}));
    const Ref<Button>& button = std::ranges::find(_categories, _category, &Category::name)->button;
    button->Object()->Child("new")->SetActive(ShopNotifier::IsAnyNew(_category));
}

void ShopController::OnPageChange(const std::string& pageName) {
    // Answered before anything changes here, so the player finds the same shelves or page when he
    // returns from the bank.
    if (pageName == "Blueprints") return OpenBlueprints();
    const std::vector<ItemLoader::Page> pages = ItemLoader::Pages(_category);
    const auto page = std::ranges::find(pages, pageName, &ItemLoader::Page::name);
    if (page == pages.end()) return Log::Warning("There is no page " + pageName + " in " + _category);
    // Kept when he comes from the shelves, not when he goes from page to page, and before Clear
    // resets the list.
    if (_pageName.empty()) _shelvesPosition = _list->Position();
    _pageName = pageName;
    _title->SetText(Localization::Text(page->title));
    Clear();
    Put(ItemLoader::GetPage(_category, _pageName), _slots);
    const std::vector<Ref<ShopSlot>> slots = Slots();
    // What the player wears is looked at first, otherwise the first slot; an empty page selects
    // nothing.
    const auto worn = std::ranges::find_if(slots, [](const Ref<ShopSlot>& slot) { return slot->Item().IsWorn(); });
    if (!slots.empty()) Select(worn == slots.end() ? slots.front() : *worn);
}
// They are sold in packs, by the bank.
void ShopController::OpenBlueprints() { MenuEvents::OpenMenuEvent(MenuType::Bank, {BankPanel::Goods::Blueprints}); }

void ShopController::Clear() {
    ObjectTrees::DestroyAllChildren(_shelves);
    ObjectTrees::DestroyAllChildren(_slots);
    _list->Reset();
}
void ShopController::Put(const std::vector<ShopItem>& items, const Ref<SceneObject>& into) {
    for (const ShopItem& item : items) {
        const Ref<SceneObject> made = Copy(_slot, into);
        const Ref<ShopSlot> slot = made->Get<ShopSlot>();
        slot->SetItem(item, ShopNotifier::IsNew(item));
        slot->onSeen.Add({this, [this](const ShopItem& seen) { _seen.push_back(seen); }});
        made->Get<Button>()->onClick.Add({this, [this, slot] { Select(slot); }});
    }
}
void ShopController::Select(const Ref<ShopSlot>& slot) {
    // A pack leads to the bank and leaves the selection where it was.
    if (slot->Item().Type == PrizeType::BR_PRINT_PACK) return OpenBlueprints();
    // The old slot loses its mark before the new one gets it, so choosing the same slot twice
    // leaves it marked.
    if (_chosen) _chosen->SetSelected(false);
    _chosen = slot;
    _chosen->SetSelected(true);
    _details->Show(slot->Item());
    Start(ShowChosen());
}
Routine ShopController::ShowChosen() {
    co_await EndOfFrame();  // it has its place now
    if (_chosen) _list->ScrollTo(PositionToSee(*_chosen));
}
// He was told of it, and its shelf may be the last one.
Routine ShopController::ShowNew() {
    co_await EndOfFrame();
    const std::vector<Ref<ShopSlot>> slots = Slots();
    const auto isNew = [](const Ref<ShopSlot>& slot) { return ShopNotifier::IsNew(slot->Item()); };
    const auto first = std::ranges::find_if(slots, isNew);
    // Tested after the wait, because OpenShop and OnShow may select a slot after this routine was
    // started, and that slot has the say over the position.
    if (!_chosen && first != slots.end()) _list->SetPosition(PositionToSee(**first));
}
// It may lie below or above what is seen of the list.
Vector2 ShopController::PositionToSee(const ShopSlot& slot) const {
    const Ref<Panel> window = _list->Object()->GetAbove<Panel>();
    // The list moves just as far as needed. In a window 600 high with a slot of 176, room is (600
    // - 176) / 2 - 12 = 200. A slot at -260 is clamped to -200, so the position changes by 60; one
    // between -200 and 200 changes nothing.
    const float middle = _list->Object()->ToLocal(slot.Object()->Position()).y - window->ClipOffset().y;
    constexpr float badge = 12;  // sticks out above it
    const float room = (window->LocalSize().y - slot.Object()->Get<Widget>()->LocalSize().y) / 2 - badge;
    return _list->Position() + Vector2{0, Clamp(middle, -room, room) - middle};
}

void ShopController::OnFrame() {
    // The arrows belong to the menu on top; without this they would move the selection under
    // another window.
    if (MenuController::Instance->GetOpenedMenus().back() != this) return;
    const std::pair<Key, Vector2> ways[] = {
        {Key::LeftArrow, {-1, 0}},
        {Key::RightArrow, {1, 0}},
        {Key::UpArrow, {0, 1}},
        {Key::DownArrow, {0, -1}},
    };
    for (const auto& [key, way] : ways)
        if (Input::WentDown(key)) ChooseNext(way);
}
// The nearest one on that side.
void ShopController::ChooseNext(Vector2 way) {
    const std::vector<Ref<ShopSlot>> slots = Slots();
    if (slots.empty()) return;
    if (!_chosen) return Select(slots.front());
    // What lies aside counts double. To the right, a slot 100 along and 60 aside scores 220, and
    // one 40 along and 100 aside is out, as 40 is less than half of 100. The chosen slot has 0
    // along, so it never picks itself.
    const auto distance = [&](const Ref<ShopSlot>& slot) {
        const Vector3 step = slot->Object()->Position() - _chosen->Object()->Position();
        const float along = step.x * way.x + step.y * way.y;
        const float aside = std::abs(step.x * way.y) + std::abs(step.y * way.x);
        const bool leads = slot->Item().Type == PrizeType::BR_PRINT_PACK;  // to the bank
        return !leads && along > aside / 2 && along > 0 ? along + aside * 2 : INFINITY;
    };
    const auto next = std::ranges::min_element(slots, {}, distance);
    // min_element returns a slot even if none lies on that side; its distance is infinite then and
    // the selection stays.
    if (std::isfinite(distance(*next))) Select(*next);
}
void ShopController::Refresh() {
    for (const Ref<ShopSlot>& slot : Slots()) slot->UpdateSlotAppearance();
    // Needs a chosen slot: ShopDetails calls this after it has shown its item anew.
    _chosen->Object()->GetOrAdd<WidgetMotion>()->Play("item made");
}

void ShopController::Back() {
    if (_pageName.empty()) return Close();
    // Goes past OnCategoryChose, so the visit to the category isn't ended and ShowNew doesn't move
    // the list. The position comes second, because ShowShelves resets it.
    ShowShelves(*std::ranges::find(_categories, _category, &Category::name));
    _list->SetPosition(_shelvesPosition);
}
