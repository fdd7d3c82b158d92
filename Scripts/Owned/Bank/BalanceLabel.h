#pragma once
#include "Currency.h"
#include "Engine/Interface/Label.h"

// Says how much of a currency the player has, or that this is still being loaded.
class BalanceLabel : public Label {
public:
    CurrencyType currency = CurrencyType::COINS;

private:
    std::optional<int> _shown;

    void OnFrame() override;

    DESCRIBE(BalanceLabel, (Label), (currency), ())
};
