/*
 * Shows either a plain text or a shop item, and carries out what the buttons ask for. The optional
 * _item decides which: ShowText empties it, Show fills it, and the values, perk and buttons are
 * then drawn from it. Buying, upgrading and equipping all end in Done, which draws the item afresh
 * and tells the listeners. So the buttons follow the new state without being set by the actions
 * themselves.
 */
#include "ShopDetails.h"

#include "ArmorPerk.h"
#include "Engine/Data/GameData.h"
#include "Engine/Data/Localization.h"
#include "GunPerk.h"
#include "InfoParameterData.h"
#include "InterfaceSoundController.h"
#include "ItemKind.h"
#include "KeyValueObject.h"

void ShopDetails::ShowText(const std::string& title, const std::string& text) {
    // Emptied first, so that the three calls at the end hide what belongs to an item.
    _item.reset();
    _title->SetText(title);
    _description->SetText(text);
    _description->Object()->SetActive(!text.empty());
    _grade->Object()->Parent()->SetActive(false);
    ShowValues();
    ShowPerk();
    ShowButtons();
}

void ShopDetails::Show(const ShopItem& item) {
    ShowText(item.Title(), item.Description());
    _item = item;
    constexpr const char* names[] = {"rank.1", "rank.2", "0892", "0861", "0940"};
    _grade->Object()->Parent()->SetActive(true);
    _grade->SetPicture("rank " + std::to_string(item.Grade()));
    // The grade must lie between 1 and 5, as it picks from five names: grade 3 takes the entry at
    // index 2, "0892".
    _gradeName->SetText(Localization::Text(names[item.Grade() - 1]));
    _stage->Show(item);
    ShowValues();
    ShowPerk();
    ShowButtons();
}

void ShopDetails::ShowValues() {
    // The old ones go first, because the count at the end decides whether the block is seen at
    // all.
    for (const Ref<SceneObject>& value : _values->Children()) value->DestroyNow();
    if (_item)
        for (const InfoParameterData& data : InfoParameterData::Of(*_item)) {
            const Ref<SceneObject> value = Copy(_value, _values);
            // A value of 40 with a gain of 5 becomes "40 [4fddbb]+5"; without a positive gain the
            // value stands alone.
            value->Get<KeyValueObject>()->SetData(Localization::Text(data.LocalizationKey), data.Value + (data.Gain > 0 ? " [4fddbb]+" + std::to_string(data.Gain) : ""));
        }
    _values->SetActive(_values->ChildCount());
}

void ShopDetails::ShowPerk() {
    const Perk* perk = nullptr;
    if (_item && _item->Type == PrizeType::GUN) perk = &GunPerk::GetByGunName(_item->ItemId);
    if (_item && _item->Type == PrizeType::ARMOR) perk = &ArmorPerk::GetBySetName(GameData::Text(_item->ItemId, "SetName"));
    // Other types leave the pointer null. That hides the block, and the return below keeps it from
    // being followed.
    _perk->SetActive(perk && perk->type != Perk::Type::None);
    if (!_perk->OwnActive()) return;
    _perkIcon->SetPicture("icon " + perk->Icon());
    _perkText->SetText(perk->GetLocalizedDescription());
}

// What he has can be put on and made better; what can be had again and again is also for sale.
void ShopDetails::ShowButtons() {
    const ItemKind* const kind = _item ? &_item->Kind() : nullptr;
    const bool isOwned = _item && _item->IsOwned();
    const auto show = [](const Ref<Button>& button, bool shown) { button->Object()->SetActive(shown); };
    // The kind is null exactly when there is no item; each test here fails before it would be read
    // then.
    show(_buy, _item && (!isOwned || kind->amount));
    show(_equip, isOwned && kind->wear);
    show(_upgrade, isOwned && kind->upgrade);
    show(_view, _item && _item->Type == PrizeType::GUN);
    _gunRanks->SetActive(_item && _item->Type == PrizeType::BR_GUN_SET);
    if (!_item) return;

    _buy->SetState(_item->IsOpen() ? ButtonState::Normal : ButtonState::Disabled);
    if (_item->IsOpen()) _price->SetPrice(_item->price, true);
    else _price->BlockByLevel(_item->OpenLevel);
    if (isOwned && kind->wear) {
        const bool isWorn = kind->isWorn(_item->ItemId);
        // Three cases: not worn, worn and removable, worn for good. In the last one the button is
        // disabled as well.
        _equipText->SetText(Localization::Text(!isWorn ? "0064" : kind->takeOff ? "0586" : "0065"));
        _equip->SetState(isWorn && !kind->takeOff ? ButtonState::Disabled : ButtonState::Normal);
    }
    if (isOwned && kind->upgrade) {
        const Price price = _item->GetUpgradePrice();
        // A price of zero or less means that no upgrade is offered: the button is disabled and its
        // price hidden.
        const bool isPossible = price.Value > 0;
        _upgradeText->SetText(Localization::Text(isPossible ? "0061" : "0729"));
        _upgrade->SetState(isPossible ? ButtonState::Normal : ButtonState::Disabled);
        _upgradePrice->Object()->SetActive(isPossible);
        if (isPossible) _upgradePrice->SetPrice(price);
    }
}

void ShopDetails::Done(bool succeeded, const Sound* sound) {
    // A failure changes nothing here: no sound, no redraw, no notice.
    if (!succeeded) return;
    InterfaceSoundController::PlaySound(sound);
    // Built as a copy, because Show resets _item before it reads its argument.
    Show(ShopItem(*_item));
    onChanged();
}
void ShopDetails::OnBuy() {
    if (_item) Done(_item->Buy(), _bought);
}
void ShopDetails::OnUpgrade() {
    if (_item) Done(_item->Upgrade(), _upgraded);
}
void ShopDetails::OnEquip() {
    if (!_item || !_item->IsOwned()) return;
    const ItemKind& kind = _item->Kind();
    // One button does both, so what it does depends on whether the item is worn at this moment.
    if (kind.isWorn(_item->ItemId)) kind.takeOff(_item->ItemId);
    else kind.wear(_item->ItemId);
    Done(true, _worn);
}
void ShopDetails::OnView() { _stage->SetAlone(!_stage->IsAlone()); }
