/*
 * Shows coins and gems on panels that may lie over each other. Active panels stand in a list in
 * order of appearance, and the last one counts as the one that is seen. While active, each listens
 * for changes, which show a mark and the new balance, and for refreshes, which show the balance
 * alone.
 */
#include "PanelUserCurrency.h"

#include "Engine/Interface/Panel.h"
#include "Engine/Text/Text.h"
#include "Events.h"
#include "GlobalMessage.h"
#include "MenuBase.h"
#include "ServerCopy.h"
#include "UserData.h"

void UserCurrencyFrame::UpdateValue(int value) { _valueLabel->SetText(Text::Grouped(value)); }

void UserCurrencyFrame::ChangeCurrency(int value) {
    // A change of 0 leaves an earlier mark as it is.
    if (!value) return;
    _changeLabel->SetText((value > 0 ? "+" : "") + Text::Grouped(value));
    _changeLabel->Object()->SetActive(false);  // its motion begins anew
    _changeLabel->Object()->SetActive(true);
}

Ref<PanelUserCurrency> PanelUserCurrency::Instance() { return _shown.empty() ? nullptr : _shown.back(); }

Ref<PanelUserCurrency> PanelUserCurrency::Add(const Ref<SceneObject>& toParent, int depth) {
    const Ref<SceneObject> made = Copy("UserCurrency", toParent);
    made->Get<Panel>()->SetDepth(depth);
    return made->Get<PanelUserCurrency>();
}

void PanelUserCurrency::OnActivated() {
    _shown.push_back(this);
    // Set again by each panel, but it captures none: it asks for the last one when it is called,
    // so it stays right after this panel has gone. The answer is empty when that panel isn't on a
    // menu.
    GlobalMessage::BesideMenu = [] {
        const Ref<PanelUserCurrency> last = Instance();
        return last && last->Object()->GetAbove<MenuBase>() ? last->Object()->Child(0)->Get<Widget>() : Ref<Widget>();
    };
    Events::onCurrencyChange.Add({this, &PanelUserCurrency::OnChangeCurrency});
    Events::OnRefreshCurrency.Add({this, &PanelUserCurrency::ChangeCurrency});
    // The profile may arrive after this panel is gone, hence the test of the reference.
    UserData::Profile.WhenLoaded([self = Ref(this)] {
        if (self) self->ChangeCurrency();
    });
}
void PanelUserCurrency::OnDeactivated() {
    // Erased by value and not from the end, as panels can go in another order than they came.
    std::erase(_shown, Ref(this));
    Events::onCurrencyChange.Remove({this, &PanelUserCurrency::OnChangeCurrency});
    Events::OnRefreshCurrency.Remove({this, &PanelUserCurrency::ChangeCurrency});
}

void PanelUserCurrency::ActivatePurchaseCurrencyButtons(bool state) {
    _coinsFrame->AtivatePurchaseButton(state);
    _energyFrame->AtivatePurchaseButton(state);
}

void PanelUserCurrency::ChangeCurrency() {
    _coinsFrame->UpdateValue(Currency::Coins->GetUserBalance());
    _energyFrame->UpdateValue(Currency::Energy->GetUserBalance());
}

void PanelUserCurrency::OnChangeCurrency(const Price& price) {
    const CurrencyType type = price.Currency->Type();
    if (type != CurrencyType::COINS && type != CurrencyType::ENERGY) return;
    const bool isCoins = type == CurrencyType::COINS;
    UserCurrencyFrame& frame = isCoins ? *_coinsFrame : *_energyFrame;
    // What was earned in a match shows with the next change, on the header that is seen.
    int change = price.Value;
    // Only the last panel takes the amount, and taking it sets it to 0. With 250 coins waiting, a
    // change of 100 shows as +350 there and as +100 on panels below; the next shows alone.
    if (Instance().Get() == this) change += std::exchange(isCoins ? CoinsToShow : EnergyToShow, 0);
    frame.ChangeCurrency(change);
    frame.UpdateValue(price.Currency->GetUserBalance());
}
