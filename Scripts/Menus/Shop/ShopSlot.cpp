/*
 * Fills one slot of a shop page and keeps its marks in step with what the player owns. SetItem
 * stores a copy of the item, and UpdateSlotAppearance works from that copy, so it can run again
 * after a purchase. A routine started at activation reports the item once its panel shows the
 * slot.
 */
#include "ShopSlot.h"

#include "InfoParameterData.h"
#include "ItemKind.h"
#include "SkinPicture.h"
#include "UserSkinsCustom.h"

void ShopSlot::SetItem(const ShopItem& item, bool isNew) {
    _item = item;
    const std::string grade = std::to_string(item.Grade());
    Object()->SetName(item.ItemId);
    Object()->Get<Button>()->SetKind("slot " + grade);
    _grade->SetPicture("rank " + grade);
    _new->SetActive(isNew);
    UpdateSlotAppearance();
}

Routine ShopSlot::WaitUntilSeen() {
    do co_await EndOfFrame();  // it has its place now
    while (!Object()->Get<Widget>()->ItsPanel()->Shows(Object()->Position()));
    onSeen(_item);
}

static Texture PictureOf(const ShopItem& item) {
    if (item.Type != PrizeType::CUSTOM_SKIN) return item.Picture();
    // Painted by himself, perhaps just now.
    return SkinPicture::Of(UserSkinsCustom::GetStringTexture(UserSkinsCustom::NumberOf(item.ItemId)));
}
void ShopSlot::UpdateSlotAppearance() {
    _picture->SetTexture(PictureOf(_item));
    // What is used up stays for sale when owned: such an item keeps its price and shows its count,
    // say ×3, while other owned items show the owned mark instead.
    const bool isOwned = _item.IsOwned(), isUsedUp = _item.Kind().amount, isForSale = !isOwned || isUsedUp;
    _owned->SetActive(!isForSale);
    _price->Object()->SetActive(isForSale);
    _locked->SetActive(!_item.IsOpen() && !isOwned);
    _worn->SetActive(_item.IsWorn());
    // SetItem has to set _new before it calls this, or an owned item would keep the mark.
    if (isOwned) _new->SetActive(false);  // the mark stands there
    _count->SetText(isUsedUp && isOwned ? "×" + std::to_string(_item.Kind().amount(_item.ItemId)) : "");
    const bool isArmor = _item.Type == PrizeType::ARMOR;
    _points->Object()->Parent()->SetActive(isArmor);
    if (isArmor) _points->SetText(InfoParameterData::Of(_item).front().Value);
    if (_item.IsOpen()) _price->SetPrice(_item.price);
    else _price->BlockByLevel(_item.OpenLevel);
}
