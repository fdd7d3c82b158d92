/*
 * Shows one pack of the bank and starts its purchase. Initialize fills in the labels and pictures
 * and hooks up the button and the news of purchases, so it is meant to run once for each item. A
 * click goes to Buy, which leaves packs for money to the store and asks about the others first.
 */
#include "BankItem.h"

#include <algorithm>

#include "Engine/Data/Localization.h"
#include "Engine/Text/Text.h"
#include "PurchaseController.h"
#include "QuestionBuyPanel.h"
#include "ShopPurchaseManager.h"

// Whoever touches a pack may only want to look at it, as with all other goods. Of money the store asks by itself.
static void Buy(const IAP_ItemData& pack) {
    if (pack.CostsMoney()) return PurchaseController::Purchase(pack.itemId);
    if (!ShopPurchaseManager::CanBuy(pack.price)) return;
    // Keeps a copy of the id, as the answer comes after this function has returned.
    const auto buy = [id = pack.itemId](int) { PurchaseController::Purchase(id); };
    QuestionBuyPanel::Show(Localization::Text("bank.buy", pack.reward.GetName()), pack.price, buy, {}, true);
}

void BankItem::Initialize(const IAP_ItemData& item, int place, bool isBest) {
    _reward = item.reward;
    const bool isMoney = _reward.prizeId.empty();
    constexpr float smallest = 0.68f, step = 0.08f;
    // The first pack gets 0.68 of the width and the third 0.84; from the fifth on it stays at the
    // full width.
    const float size = float(_picture->Width()) * (isMoney ? std::min(1.f, smallest + step * float(place)) : 1);
    _picture->SetTexture(isMoney ? Texture::Load("BankPacks/" + item.itemId) : _reward.GetTexture());
    _picture->SetWidth(Length::Fixed(size));
    _picture->SetHeight(Length::Fixed(size));
    _count->SetText(isMoney ? Text::Grouped(_reward.count) : Localization::Text(_reward.prizeId + "Title"));
    _free->SetText(item.reward_free > 0 ? Localization::Text("bank.free", Text::Grouped(item.reward_free)) : "");
    _price->SetText(item.PriceText());
    _gems->SetActive(!item.CostsMoney());
    _isBest = isBest;
    ShowEnough(false);
    ShowOwned("", true);
    // Any result of a purchase may change what he owns, so the badge is worked out anew and the
    // arguments are ignored.
    PurchaseController::onPurchaseResult.Add({this, &BankItem::ShowOwned});

    const Ref<Button> button = Object()->Get<Button>();
    // There are five kinds of slots, and all packs from the fifth on share the last.
    button->SetKind("slot " + std::to_string(std::min(place, 4) + 1));
    button->onClick.Add({this, [item] { Buy(item); }});
}

void BankItem::ShowEnough(bool isEnough) {
    _enough->SetActive(isEnough);
    // The two badges never show together: being enough goes before being the best.
    _best->SetActive(_isBest && !isEnough);
}
