#include "ShopItem.h"

#include "ItemKind.h"

Price ShopItem::GetUpgradePrice() const {
    const auto level = ItemKind::Of(Type).level;
    return Price::GetUpgradePrice(ItemId, level ? level(ItemId) : 0);
}
