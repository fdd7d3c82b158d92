/*
 * Fills one pack's widgets from its catalog item and ties the button to its purchase by id.
 */
#include "BankItem.h"

#include <algorithm>

#include "Engine/Data/Localization.h"
#include "Engine/Text/Text.h"
#include "PurchaseController.h"

void BankItem::Initialize(const IAP_ItemData& item, int place, bool isBest) {
    constexpr float smallest = 0.68f, step = 0.08f;
    // Place 0 gives 0.68 of the picture's width and place 2 gives 0.84; from place 4 on the cap of
    // 1 holds.
    const float size = std::min(1.f, smallest + step * float(place)) * float(_picture->Width());
    _picture->SetTexture(Texture::Load("BankPacks/" + item.itemId));
    _picture->SetWidth(Length::Fixed(size));
    _picture->SetHeight(Length::Fixed(size));
    _count->SetText(Text::Grouped(item.reward.count));
    _free->SetText(item.reward_free > 0 ? Localization::Text("bank.free", Text::Grouped(item.reward_free)) : "");
    _price->SetText(item.PriceText());
    _gems->SetActive(!item.CostsMoney());
    _best->SetActive(isBest);

    const Ref<Button> button = Object()->Get<Button>();
    // Places 0 to 3 have a kind of their own, and from place 4 on all share "slot 5".
    button->SetKind("slot " + std::to_string(std::min(place, 4) + 1));
    button->onClick.Add({this, [id = item.itemId] { PurchaseController::Purchase(id); }});
}
