/*
 * Picks the goods that new levels have unlocked and shows them as slots to click. Of filters,
 * sorts and thins out the shop's items; Show makes a slot for each one left, and GoTo leads from
 * there to the item in the shop.
 */
#include "OpenedGoods.h"

#include <algorithm>

#include "ItemLoader.h"
#include "MenuEvents.h"
#include "MenuType.h"
#include "ShopSlot.h"

// What costs gems counts as dearer than all that costs coins.
static std::pair<bool, int> WorthOf(const OpenedGoods::Good& good) {
    // Pairs compare their first part first, so 5 energy stand before 900 coins.
    return {good.item.price.Currency == Currency::Energy, good.item.price.Value};
}

std::vector<OpenedGoods::Good> OpenedGoods::Of(int before, int level, size_t most) {
    std::vector<Good> opened;
    for (const std::string& category : ItemLoader::Categories())
        for (const ShopItem& item : ItemLoader::GetItemList(category)) {
            const bool isOpened = item.OpenLevel > before && item.OpenLevel <= level;
            if (isOpened && !item.IsOwned()) opened.push_back({category, item});
        }
    // Dearest first, so the first good of a type that the loop below meets is the one to keep.
    // Goods of equal worth stay in the order of their categories.
    std::ranges::stable_sort(opened, std::greater(), &WorthOf);
    std::vector<Good> best;
    for (const Good& good : opened) {
        if (best.size() >= most) break;
        const auto isOfSameKind = [&](const Good& other) { return other.item.Type == good.item.Type; };
        if (std::ranges::none_of(best, isOfSameKind)) best.push_back(good);
    }
    return best;
}

void OpenedGoods::Show(int before, int level) {
    constexpr size_t room = 4;
    for (const Ref<SceneObject>& old : _slots->Children()) old->DestroyNow();
    for (const Good& good : Of(before, level, room)) {
        const Ref<SceneObject> slot = Copy(_slot, _slots);
        slot->Get<ShopSlot>()->SetItem(good.item, false);
        slot->Get<Button>()->onClick.Add({this, [this, good] { GoTo(good); }});
    }
    // Without any goods the whole block is hidden.
    Object()->SetActive(_slots->ChildCount());
}
void OpenedGoods::GoTo(const Good& good) const {
    // Told first, so that the window is closed before the shop opens.
    onLeave();
    MenuEvents::OpenMenuEvent(MenuType::Shop, {good.category, good.item.ShopCategory, good.item.ItemId});
}
