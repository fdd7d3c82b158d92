/*
 * Shows one price by making the line of its currency visible and hiding those of the others.
 * SetPrice picks the line and fills it, with the old price beside it during a sale; BlockByLevel
 * puts a required level in place of all of them. Either may follow the other, since each hides
 * what the other has shown.
 */
#include "PriceLabel.h"

#include "Engine/Data/Localization.h"
#include "Engine/Interface/LocalizedText.h"
#include "Engine/Log/Log.h"
#include "Engine/Text/Text.h"
#include "ModeController.h"
#include "ShardCurrency.h"

void PriceLabel::Show(const Ref<Label>& label, bool shown) const {
    if (!label) return;
    Ref<SceneObject> line = label->Object();
    // Climbs to the direct child of this object, so that whatever stands in the same line, such as
    // an icon, goes with the label. In object, row, box, label it is the row that is switched. A
    // label from elsewhere is switched alone.
    if (line->IsBelow(*Object()))
        while (line->Parent() != Object()) line = line->Parent();
    line->SetActive(shown);
}

void PriceLabel::UpdateLabelVisibily(CurrencyType priceType) {
    Show(_coins, priceType == CurrencyType::COINS);
    Show(_energy, priceType == CurrencyType::ENERGY);
    Show(_modules, priceType == CurrencyType::BUILD_MODULES);
    Show(_shards, priceType == CurrencyType::SHARDS);
    Show(_free, priceType == CurrencyType::FREE);
}

void PriceLabel::Write(const Price& price, const Ref<Label>& label, const Ref<Label>& old) {
    constexpr float roomForOldPrice = 5;
    label->SetText(Text::Grouped(price.Value));
    // Moves the price to make room for the old one, and back to 0 when the same label later shows
    // a price without a sale.
    label->shift.y = price.IsOnSale() ? roomForOldPrice : 0;
    label->RefreshAnchors();
    if (!old) return;
    old->SetText(Text::Grouped(price.ValueWithoutSale));
    old->Object()->SetActive(price.IsOnSale());
}

void PriceLabel::SetPrice(const Price& price, bool specials) {
    const CurrencyType type = price.Currency->Type();
    UpdateLabelVisibily(type);
    Show(_blockedByLevel, false);
    switch (type) {
        case CurrencyType::COINS:
            return Write(price, _coins, _priceOldCoins);
        case CurrencyType::ENERGY:
            return Write(price, _energy, _priceOldEnergy);
        case CurrencyType::BUILD_MODULES:
            return Write(price, _modules, _priceOldModules);
        case CurrencyType::FREE:
            // The free line needs no number; making it visible was enough.
            return;
        case CurrencyType::SHARDS: {
            if (!_shards) return;
            // The cast relies on Currency::Get, which makes SHARDS as a ShardCurrency. Another
            // class with that type would break it.
            const auto& shards = static_cast<const ShardCurrency&>(*price.Currency);
            // The count is what shows in battle or when the caller wants no specials; otherwise a
            // text tells by CanGet which of two cases it is.
            if (!specials || ModeController::IsInBattle) return _shards->SetText(shards.GetCountString());
            return LocalizedText::Write(*_shards, shards.CanGet() ? "@0120" : "@1006");
        }
        default:
            Log::Warning("Wrong Currency type");
    }
}

void PriceLabel::BlockByLevel(int level) {
    for (const Ref<Label>& label : {_coins, _energy, _modules, _shards, _free, _vipPoints}) Show(label, false);
    _blockedByLevel->SetText(Localization::Text("0103") + " " + std::to_string(level));
    Show(_blockedByLevel, true);
}
