/*
 * Shows the item that is looked at, or a mere text if there is none, and lets the player buy,
 * upgrade, wear or paint it. _item is the state behind it: ShowText empties it, Show stores a
 * copy, and values and buttons are built from it. Buying, upgrading and wearing first ask
 * IsResting and end in Done, which shows the item anew and then calls onChanged, so that the shop
 * can refresh its slots. A change of currency renews the buttons alone.
 */
#include "ShopDetails.h"

#include "ArmorController.h"
#include "ArmorPerk.h"
#include "Engine/Data/GameData.h"
#include "Engine/Data/Localization.h"
#include "Engine/Input/Input.h"
#include "Engine/Interface/Stack.h"
#include "Engine/Text/Text.h"
#include "Events.h"
#include "GunPerk.h"
#include "InfoParameterData.h"
#include "InterfaceSoundController.h"
#include "ItemKind.h"
#include "KeyValueObject.h"
#include "PrizeType.h"
#include "SkinEditorController.h"
#include "SkinEditorLoader.h"
#include "UserData.h"
#include "UserSkinsCustom.h"

// The player may come back from the bank with more.
void ShopDetails::OnCreated() {
    Events::onCurrencyChange.Add({this, [this](const Price&) { ShowButtons(); }});
    Events::OnRefreshCurrency.Add({this, &ShopDetails::ShowButtons});
    const auto showAnew = [this] {
        if (!_item) return;
        // Show takes a reference and overwrites _item, so it gets a copy and not the field itself.
        Show(ShopItem(*_item));
        onChanged();
    };
    for (Event<>* const change : {&Events::OnCustomSkinUpdated, &Events::onShopCurrentItemUpdate})
        change->Add({this, showAnew});
}
// The player comes back from where he paints.
void ShopDetails::OnActivated() {
    if (_item) _stage->Show(*_item);
}

void ShopDetails::ShowText(const std::string& title, const std::string& text) {
    // Comes first: without an item, ShowValues leaves the row empty and hidden, and ShowButtons
    // switches the buttons off.
    _item.reset();
    _title->SetText(title);
    _description->SetText(text);
    _ability->SetActive(false);
    _grade->Object()->Parent()->SetActive(false);
    ShowValues();
    ShowButtons();
}

void ShopDetails::Show(const ShopItem& item) {
    // Another item ends the pause but remembers the newest finger, so the touch that chose it
    // can't press a button here as well. Showing the same item again, as Done does, keeps both, or
    // the pause would end as soon as it began.
    if (!_item || _item->ItemId != item.ItemId) {
        _rests = 0;
        _newest = Input::Pointers().empty() ? -1 : Input::Pointers().back().finger;
    }
    _item = item;
    // Five pieces add ×5 to the title, a single one adds nothing. The space before it doesn't
    // break, so the number stays with the last word.
    _title->SetText(item.Title() + (item.Count() > 1 ? "\u00a0×" + std::to_string(item.Count()) : ""));
    constexpr const char* names[] = {"rank.1", "rank.2", "0892", "0861", "0940"};
    _grade->Object()->Parent()->SetActive(true);
    _grade->SetPicture("rank " + std::to_string(item.Grade()));
    // Grades count from 1 and must not go beyond 5: grade 1 takes the first name, grade 5 the
    // last.
    _gradeName->SetText(Localization::Text(names[item.Grade() - 1]));
    _stage->Show(item);
    ShowDescription();
    ShowValues();
    ShowButtons();
}

void ShopDetails::ShowDescription() {
    _description->SetText(_item->Description());
    // There is room for one ability, and each ShowAbility replaces the one before. So the order is
    // the rank: use, then the note on clothes, then the perk of a gun, and last that of an armor
    // set.
    _ability->SetActive(false);
    const std::string use = ItemKind::Fill(_item->Kind().use, _item->ItemId);
    const std::string set = GameData::Text(_item->ItemId, "SetName");
    if (!use.empty()) ShowAbility(_item->Kind().comesBlank ? "paint" : "craft", Localization::Text(use));
    // The stage shows it without that.
    const bool isClothes = _item->Type == PrizeType::SKIN || _item->Type == PrizeType::SUIT;
    if (isClothes && !ArmorController::Instance()->GetEquippedItems().empty())
        ShowAbility("armor", Localization::Text("shop.underArmor"));
    const Perk& ofGun = GunPerk::GetByGunName(_item->ItemId);
    const bool isGun = _item->Type == PrizeType::GUN;
    if (isGun && ofGun.type != Perk::Type::None) ShowAbility(ofGun.Icon(), ofGun.GetLocalizedText());
    const ArmorPerk& ofArmor = ArmorPerk::GetBySetName(set);
    if (ofArmor.type != Perk::Type::None) ShowAbility(ofArmor.Icon(), ofArmor.GetLocalizedText(set));
}
void ShopDetails::ShowAbility(const std::string& icon, const std::string& text) {
    _ability->SetActive(true);
    _abilityIcon->SetPicture("icon " + icon);
    _abilityText->SetText(text);
}

// The most important ones, as many as stand in a line; all of a weapon.
void ShopDetails::ShowValues() {
    const int room = _item && _item->Type == PrizeType::GUN ? INT_MAX : _values->Get<Stack>()->wrap;
    // Destroyed at once, because the count of children below is compared with room; old values
    // still in the row would use up the places of the new ones.
    for (const Ref<SceneObject>& value : _values->Children()) value->DestroyNow();
    if (_item)
        for (const InfoParameterData& data : InfoParameterData::Of(*_item)) {
            if (_values->ChildCount() == room) break;
            const Ref<SceneObject> value = Copy(_value, _values);
            value->Get<KeyValueObject>()->SetData(Localization::Text(data.LocalizationKey), data.Text());
        }
    _values->SetActive(_values->ChildCount());
}

// With a price of 500 and a balance of 320, 180 are missing; with a balance of 700, none. What is
// free never asks for a balance.
static int MissingFor(const Price& price) {
    return price.Currency == Currency::Free ? 0 : std::max(0, price.Value - price.Currency->GetUserBalance());
}

// What the player has can be put on and made better; what can be had again and again is also for sale.
void ShopDetails::ShowButtons() {
    const auto show = [](const Ref<Button>& button, bool shown) { button->Object()->SetActive(shown); };
    // Null without an item. It is read just where isOwned or _item has been tested first, so keep
    // the order of these conditions.
    const ItemKind* const kind = _item ? &_item->Kind() : nullptr;
    const bool isOwned = _item && _item->IsOwned();
    const bool isForSale = _item && (!isOwned || kind->amount);
    const bool isOpen = _item && _item->IsOpen();
    const bool canUpgrade = isOwned && kind->upgrade;
    // Something for sale shows either the button to buy or, below its level, the way there.
    // Something owned that is also for sale can be equipped if its kind can be worn.
    show(_buy, isForSale && isOpen);
    _closed->SetActive(isForSale && !isOpen);
    show(_equip, isOwned && (!isForSale || kind->wear));
    show(_upgrade, canUpgrade);
    show(_paint, isOwned && _item->Type == PrizeType::CUSTOM_SKIN);
    show(_view, _item && _item->Type == PrizeType::GUN);
    _gunRanks->SetActive(_item && _item->Type == PrizeType::BR_GUN_SET);

    // These fill what was switched on above. ShowUpgrade asks whether the button to buy is active,
    // so that has to be settled by now.
    if (isForSale && isOpen) ShowPrice();
    if (isForSale && !isOpen) ShowWay();
    if (isOwned) ShowWearing();
    if (canUpgrade) ShowUpgrade();
}
void ShopDetails::ShowPrice() {
    _price->SetPrice(_item->price, true);
    ShowOffer(_buy, _buyText, "shop.buy", _item->price);
}
void ShopDetails::ShowOffer(const Ref<Button>& button, const Ref<Label>& text, const char* offer, const Price& price) {
    const int missing = MissingFor(price);
    // If money is short, the button names the missing sum and steps back in color, but it can
    // still be pressed.
    text->SetText(missing ? Localization::Text("shop.short", Text::Grouped(missing)) : Localization::Text(offer));
    button->SetKind(missing ? "secondary" : "primary");
}
void ShopDetails::ShowWay() {
    _levelText->SetText(Localization::Text("shop.locked", _item->OpenLevel));
    _levels->SetText(std::to_string(UserData::Level) + " / " + std::to_string(_item->OpenLevel));
    // Level 12 of 20 fills 0.6 of the bar; divided as integers it would be 0.
    _way->SetValue(float(UserData::Level) / float(_item->OpenLevel));
}
static const char* HowWorn(const ItemKind& kind, bool isWorn) {
    if (!kind.wear) return "shop.owned";
    if (!isWorn) return "0064";
    return kind.takeOff ? "0586" : "0065";
}
void ShopDetails::ShowWearing() {
    const ItemKind& kind = _item->Kind();
    const bool isWorn = _item->IsWorn();
    _equipText->SetText(Localization::Text(HowWorn(kind, isWorn)));
    // The button works if there is something to do: take off what is worn, or put on what isn't.
    // What is worn and can't be taken off leaves it disabled.
    _equip->SetState((isWorn ? kind.takeOff : kind.wear) ? ButtonState::Normal : ButtonState::Disabled);
    // Whoever has painted one wants to wear it; only one button calls.
    const bool isNext = _item->Type == PrizeType::CUSTOM_SKIN && !isWorn && UserSkinsCustom::IsPainted(_item->ItemId);
    _equip->SetKind(isNext ? "primary" : "secondary");
    _paint->SetKind(isNext ? "secondary" : "primary");
}
void ShopDetails::ShowUpgrade() {
    const Price price = _item->GetUpgradePrice();
    // A price of 0 or less means that there is no further upgrade: the text changes, the button is
    // disabled and the price hidden.
    const bool isPossible = price.Value > 0;
    _upgradeText->SetText(Localization::Text(isPossible ? "0061" : "0729"));
    _upgrade->SetState(isPossible ? ButtonState::Normal : ButtonState::Disabled);
    const bool isNext = isPossible && !MissingFor(price) && !_buy->Object()->OwnActive();  // only one button calls
    _upgrade->SetKind(isNext ? "primary" : "secondary");
    _upgradePrice->Object()->SetActive(isPossible);
    if (isPossible) _upgradePrice->SetPrice(price);
}

bool ShopDetails::IsResting() const {
    const int finger = Touches::Current().finger;
    // Rests for a moment after an action, and for touches that began before the item was shown. If
    // _newest is 7, finger 7 is ignored and finger 8 counts; this relies on later touches having
    // higher numbers.
    return Time::Real() < _rests || (finger >= 0 && finger <= _newest);
}
void ShopDetails::Done(bool succeeded, const Sound* sound) {
    constexpr double pause = 0.4;  // seconds
    // Set after a failure, too, so that a quick second tap neither buys twice nor repeats the
    // refusal.
    _rests = Time::Real() + pause;
    InterfaceSoundController::PlaySound(succeeded ? sound : _refused);
    if (!succeeded) return;
    Show(ShopItem(*_item));
    // A kind that can tell whether it is worn is celebrated when the item is worn now, so taking
    // it off is not.
    if (!_item->Kind().isWorn || _item->IsWorn()) _stage->Rejoice();
    onChanged();
}
void ShopDetails::OnBuy() {
    // IsResting is asked first, since Buy already runs while the arguments of Done are worked out.
    if (_item && !IsResting()) Done(_item->Buy(), _bought);
}
void ShopDetails::OnUpgrade() {
    if (_item && !IsResting()) Done(_item->Upgrade(), _upgraded);
}
void ShopDetails::OnEquip() {
    if (!_item || !_item->IsOwned() || IsResting()) return;
    const ItemKind& kind = _item->Kind();
    // wear is called without a test: ShowWearing disables the button for an item that isn't worn
    // and whose kind has no wear.
    if (!_item->IsWorn()) kind.wear(_item->ItemId);
    else if (kind.takeOff) kind.takeOff(_item->ItemId);
    Done(true, _worn);
}
void ShopDetails::OnView() { _stage->SetAlone(!_stage->IsAlone()); }
void ShopDetails::OnPaint() {
    if (!_item || IsResting()) return;
    // The editor is told which skin to paint before it is loaded.
    SkinEditorController::SkinId = int16_t(UserSkinsCustom::NumberOf(_item->ItemId));
    SkinEditorLoader::LoadSkinEditor();
}
