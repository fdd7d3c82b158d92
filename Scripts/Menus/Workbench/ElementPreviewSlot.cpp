/*
 * Shows a block in the shop and sells it after a question. Setup stores the block and draws it,
 * and the craft event draws it again after the stock has changed. Show and Grade are virtual, so a
 * derived slot gets its own look through the same calls. A press leads to the question, and its
 * answer to BlockShop.
 */
#include "ElementPreviewSlot.h"

#include "BlockShop.h"
#include "Engine/Data/Localization.h"
#include "Events.h"
#include "MenuEvents.h"
#include "MenuType.h"
#include "PrizeType.h"
#include "QuestionBuyPanel.h"
#include "ShopPurchaseManager.h"
#include "UserCraftItems.h"

void ElementPreviewSlot::OnCreated() {
    const auto refresh = [this] {
        // The event may come before Setup, when there is no block to draw.
        if (_item) Show();
    };
    Events::onUpdateCraftInfo.Add({this, refresh});
}
void ElementPreviewSlot::Setup(const BlocksParamsItem& item) {
    // Just the address is kept, so the item must outlive the slot.
    _item = &item;
    Object()->SetName(item.key);
    Show();
}
bool ElementPreviewSlot::IsOwned() const { return UserCraftItems::GetCount(_item->id) > 0; }

void ElementPreviewSlot::Show() {
    const std::string grade = std::to_string(Grade());
    Object()->Get<Button>()->SetKind("slot " + grade);
    _strengthIcon->SetPicture("rank " + grade);
    _textureItem->SetTexture(Texture::Load(_item->Icon()));
    _labelPrice->SetPrice(_item->price);
    _labelCount->SetText(IsOwned() ? "×" + std::to_string(UserCraftItems::GetCount(_item->id)) : "");
}
int ElementPreviewSlot::Grade() const {
    constexpr int strong = 1000, strongest = 5000;  // hit points
    // 999 hit points give grade 1, 1000 to 4999 give 2, and 5000 or more give 3.
    return _item->hp >= strongest ? 3 : _item->hp >= strong ? 2 : 1;
}

void ElementPreviewSlot::OnPressBuy() {
    // This tests the price of one; the price for the chosen count is worked out in BlockShop::Buy.
    if (!ShopPurchaseManager::CanBuy(_item->price)) return;
    const std::string question = Localization::Text("1298", Localization::Text(_item->key));
    const Callback<int> buy{this, &ElementPreviewSlot::BuyConfirmed};
    QuestionBuyPanel::Show(question, _item->price, buy, {}, _item->IsInfiniteCount());
}
void ElementPreviewSlot::BuyConfirmed(int count) {
    // If the purchase fails, no prize is shown.
    if (!BlockShop::Buy(*_item, count)) return;
    MenuEvents::OpenMenuEvent(MenuType::GetPrize, {PrizeType::BUILD_ELEMENT, count, _item->key});
}
