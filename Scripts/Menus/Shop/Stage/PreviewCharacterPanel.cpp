/*
 * Swaps the details of one armor piece for a pane about its whole set, and sells the set from
 * there. OnSwitch keeps the shown piece in _from, from which the other methods look up the set, so
 * it has to be filled before they run. When the stage reports that it shows something else, Leave
 * closes the pane and decides whether the switch is offered.
 */
#include "PreviewCharacterPanel.h"

#include "ArmorPerk.h"
#include "Engine/Data/GameData.h"
#include "Engine/Data/Localization.h"
#include "Engine/Text/Text.h"
#include "Events.h"
#include "InterfaceSoundController.h"
#include "KeyValueObject.h"
#include "PrizeType.h"

static std::string SetOf(const ShopItem& piece) { return GameData::Text(piece.ItemId, "SetName"); }

void PreviewCharacterPanel::OnCreated() {
    _stage->onShown.Add({this, &PreviewCharacterPanel::Leave});
    // The player may come back from the bank with more.
    Events::onCurrencyChange.Add({this, [this](const Price&) { ShowPrice(); }});
    Events::OnRefreshCurrency.Add({this, &PreviewCharacterPanel::ShowPrice});
}

void PreviewCharacterPanel::Open(bool open) {
    _pane->SetActive(open);
    _details->Object()->SetActive(!open);
    _switch->SetChosen(open);
    // ShopStage::BestArea reads this target to find the room left for the figure, so it has to
    // follow whichever of the two is active.
    _stage->Object()->Get<Widget>()->bottom.target = open ? _pane : _details->Object();
}

// The stage shows something else.
void PreviewCharacterPanel::Leave() {
    Open(false);
    const std::optional<ShopItem>& shown = _stage->Shown();
    const bool isArmor = shown && shown->Type == PrizeType::ARMOR;
    // The type test comes first because it also guards the dereference of an empty optional. A set
    // of a single piece gets no switch.
    _switch->Object()->SetActive(isArmor && ArmorSetOffer(SetOf(*shown)).Pieces().size() > 1);
}

void PreviewCharacterPanel::OnSwitch() {
    if (_pane->OwnActive()) return _details->Show(*_from);
    _from = _stage->Shown();
    Open(true);
    ShowSet();
}

static std::string StateOf(const ShopItem& piece) {
    if (piece.IsOwned()) return Localization::Text("shop.owned");
    return piece.IsOpen() ? Text::Grouped(piece.price.Value) : Localization::Text("level", piece.OpenLevel);
}
void PreviewCharacterPanel::ShowSet() {
    const std::string set = SetOf(*_from);
    const ArmorSetOffer offer(set);
    const ArmorPerk& perk = ArmorPerk::GetBySetName(set);
    _title->SetText(Localization::Text(GameData::Text(set, "LocKey")));
    _icon->SetPicture("icon " + perk.Icon());
    _ability->SetText(perk.GetLocalizedText(set));

    for (const Ref<SceneObject>& before : _pieces->Children()) before->DestroyNow();
    for (const ShopItem& piece : offer.Pieces()) {
        const std::string name = Localization::Text("shop." + Text::ToLower(GameData::Text(piece.ItemId, "Type")));
        Copy(_piece, _pieces)->Get<KeyValueObject>()->SetData(name, StateOf(piece));
    }
    ShowPrice();
    // This doesn't raise onShown, so Leave isn't called and the pane stays open.
    _stage->ShowSet(set);
}
void PreviewCharacterPanel::ShowPrice() {
    // The currency events arrive with the pane closed too, when _from may still be empty.
    if (!_pane->OwnActive()) return;
    const ArmorSetOffer offer(SetOf(*_from));
    const Price price = offer.GetAllSetPrice();
    _pay->Object()->SetActive(price.Value > 0 && offer.IsOpen());
    if (price.Value <= 0) return;
    _price->SetPrice(price);
    // If 3 of 4 pieces are missing, 3 < 4 picks the text for buying the rest; with all 4 missing
    // it is the one for the whole set.
    const bool hasSome = offer.Missing().size() < offer.Pieces().size();
    ShopDetails::ShowOffer(_pay, _payText, hasSome ? "shop.set.buy" : "shop.set.buyAll", price);
}

void PreviewCharacterPanel::OnButtonPay() {
    if (!_pane->OwnActive() || !ArmorSetOffer(SetOf(*_from)).Buy()) return;
    InterfaceSoundController::PlaySound(_bought);
    _details->onChanged();
    ShowSet();
    // Comes after ShowSet, which dresses the figure anew and empties its hands: the gesture then
    // plays on the current figure.
    _stage->Rejoice();
}
