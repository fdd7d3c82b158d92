#pragma once
#include "Currency.h"
#include "Engine/Interface/Label.h"

// Makes its label say how much of a currency the player has.
class BalanceLabel : public Component {
public:
    CurrencyType currency = CurrencyType::COINS;

private:
    Ref<Label> _label;
    int _shown = -1;

    void OnCreated() override { _label = Object()->Get<Label>(); }
    void OnFrame() override;

    DESCRIBE(BalanceLabel, (Component), (currency), ())
};
