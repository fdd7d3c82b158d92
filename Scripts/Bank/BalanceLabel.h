#pragma once
#include "Currency.h"
#include "Engine/Interface/Label.h"

// Makes its label say how much of a currency the player has, or that this is still being loaded.
class BalanceLabel : public Component {
public:
    CurrencyType currency = CurrencyType::COINS;

private:
    Ref<Label> _label;
    std::optional<int> _shown;

    void OnCreated() override { _label = Object()->Get<Label>(); }
    void OnFrame() override;

    DESCRIBE(BalanceLabel, (Component), (currency), ())
};
