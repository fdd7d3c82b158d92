/*
 * Fills one window in two ways, chosen by the first parameter. A pack for sale lists its contents
 * by rank with a price and a buy button; prizes already given are laid face down and turned over
 * one by one. After a purchase BuyPack shows the same window again with the second kind of
 * parameters, so OnShow has to clear what the last showing left.
 */
#include "OfferPackPanel.h"

#include "Engine/Data/Localization.h"
#include "InterfaceSoundController.h"
#include "MenuType.h"
#include "PrizeType.h"
#include "UIItemSlot.h"

void OfferPackPanel::OnShow() {
    const PackType type = Params().At(0, PackType::BR_PRINT_PACK);
    const bool isForSale = type == PackType::BR_PRINT_PACK;
    _title->SetText(Params().At<std::string>(1));
    _buttonBuy->SetActive(isForSale);
    _hint->SetActive(isForSale);
    _buttonOk->SetActive(!isForSale);
    const bool isGift = type == PackType::PROMO_DAILY_GIFTS;
    for (const Ref<Sprite>& icon : _icons) icon->SetPicture(isGift ? "icon gift" : "icon blueprint");
    _buttonOk->GetBelow<Label>()->SetText(Localization::Text(isGift ? "levelUp.close" : "bank.done"));
    // The template is a child of the list itself and must survive, as the new cards are copied
    // from it.
    for (const Ref<SceneObject>& card : _list->Children())
        if (card != _itemTemplate) card->DestroyNow();
    // Only some callers pass a fourth parameter; without it the empty list hides the part about
    // tomorrow.
    ShowTomorrow(Params().At(3, std::vector<Prize>()));

    // Stopped for both kinds, since a routine from an earlier showing would go on with cards that
    // have just been destroyed.
    _turning.Stop();
    if (!isForSale) {
        _turning = Start(TurnOver(Params().At<std::vector<Prize>>(2)));
        return;
    }
    const BlueprintPack pack(Params().At<std::string>(2));
    _gemsPriceLabel->SetText(std::to_string(pack.price.Value));
    for (const Blueprint& print : pack.prints) {
        const Ref<SceneObject> card = Copy(_itemTemplate, _list);
        card->SetActive(true);
        card->Get<UIItemSlot>()->Init(print);
    }
}

void OfferPackPanel::ShowTomorrow(const std::vector<Prize>& prizes) {
    _tomorrow->SetActive(!prizes.empty());
    for (const Ref<SceneObject>& one : _nextTemplate->Parent()->Children())
        if (one != _nextTemplate) one->DestroyNow();
    for (const Prize& prize : prizes) {
        const Ref<SceneObject> next = Copy(_nextTemplate, _nextTemplate->Parent());
        next->SetActive(true);
        next->Get<UIItemSlot>()->Init(prize);
    }
}

// Takes the prizes by value: the routine goes on after OnShow has returned, when a reference to
// its temporary list would be dead. All cards are laid out first; three of them turn about 0.4,
// 0.6 and 0.8 seconds after the start.
Routine OfferPackPanel::TurnOver(std::vector<Prize> prizes) {
    std::vector<Ref<UIItemSlot>> cards;
    for (const Prize& prize : prizes) {
        const Ref<SceneObject> card = Copy(_itemTemplate, _list);
        card->SetActive(true);
        cards.push_back(card->Get<UIItemSlot>());
        cards.back()->Init(prize);
        cards.back()->Turn(false);
    }
    co_await RealSeconds(0.4f);
    for (const Ref<UIItemSlot>& card : cards) {
        card->Turn(true);
        InterfaceSoundController::PlaySound(_turnSound);
        co_await RealSeconds(0.2f);
    }
}

static MenuEvents::Params TellOf(const std::vector<Prize>& prizes) {
    // The order is what OnShow reads by index: kind, title, prizes.
    const std::vector<Value> page{OfferPackPanel::PackType::BR_PRINT_PACK_SHOW, Localization::Text("0341"), prizes};
    return std::make_shared<MenuParams>(page);
}
// The window that offered it shows what came out.
void OfferPackPanel::BuyPack() {
    // The third parameter is the key of a pack only while one is for sale; the buy button is shown
    // only then.
    if (const auto bought = BlueprintPack(Params().At<std::string>(2)).Buy()) DoShow(TellOf(bought->Prizes()));
    else Close();
}
void OfferPackPanel::ShowOpened(const std::vector<Prize>& prizes) {
    MenuEvents::OpenMenuEvent(MenuType::OfferPackDetails, TellOf(prizes));
}
