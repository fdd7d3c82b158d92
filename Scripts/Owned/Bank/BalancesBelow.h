#pragma once
#include "PanelUserCurrency.h"

// On a menu that shows by itself what the player has: the balances
// below it would show through, and are away as long as it is there.
class BalancesBelow : public Component {
protected:
    Ref<PanelUserCurrency> _below;

    void OnActivated() override {
        _below = PanelUserCurrency::Instance();
        if (_below) _below->Object()->SetActive(false);
    }
    void OnDeactivated() override {
        if (_below) _below->Object()->SetActive(true);
    }

    DESCRIBE(BalancesBelow, (Component), (), ())
};
