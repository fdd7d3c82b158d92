#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/Label.h"
#include "Price.h"

// One balance on a panel, with a mark that shows by how much it has just changed.
class UserCurrencyFrame : public Component {
public:
    void UpdateValue(int value);
    void ChangeCurrency(int value);  // the mark; it fades by itself
    void AtivatePurchaseButton(bool state) {
        if (_purchaseButton) _purchaseButton->SetActive(state);
    }

private:
    Ref<Label> _valueLabel, _changeLabel;
    Ref<SceneObject> _purchaseButton;  // may be absent

    void OnDeactivated() override {
        if (_changeLabel) _changeLabel->Object()->SetActive(false);  // when the balance is seen again, that is old news
    }

    DESCRIBE(UserCurrencyFrame, (Component), (UpdateValue, ChangeCurrency, AtivatePurchaseButton),
        (_valueLabel, _changeLabel, _purchaseButton))
};

// The player's coins and gems, on top of the garage, the shop and the bank. There may be several at once.
class PanelUserCurrency : public Component {
public:
    static Ref<PanelUserCurrency> Instance();  // the one that appeared last, or none
    static Ref<PanelUserCurrency> Add(const Ref<SceneObject>& toParent, int depth);
    // What a match has brought, and the balances have not shown as a change yet.
    static inline int CoinsToShow = 0, EnergyToShow = 0;

    void ActivatePurchaseCurrencyButtons(bool state);
    void OnChangeCurrency(const Price& price);  // shows the change, and what is there now
    void ChangeCurrency();                      // shows what is there now

private:
    static inline std::vector<Ref<PanelUserCurrency>> _shown;
    BEGINS_ANEW(CoinsToShow, EnergyToShow, _shown)
    Ref<UserCurrencyFrame> _coinsFrame, _energyFrame;

    void OnActivated() override;
    void OnDeactivated() override;

    DESCRIBE(
        PanelUserCurrency, (Component), (ActivatePurchaseCurrencyButtons, ChangeCurrency), (_coinsFrame, _energyFrame))
};
