#pragma once
#include "BalancesBelow.h"
#include "MenuBase.h"

// The player's balances on a menu, in place of those below it.
class MenuBalances : public BalancesBelow {
    bool _staysInPlace = false;  // where those stood

    void OnActivated() override {
        BalancesBelow::OnActivated();
        if (!_below || !_staysInPlace) return;
        Object()->Get<Widget>()->right.offset = _below->Object()->Parent()->Get<Widget>()->right.offset;
    }
    void OnFirstRun() override { PanelUserCurrency::Add(Object(), Object()->GetAbove<MenuBase>()->BaseLayer() + 1); }

    DESCRIBE(MenuBalances, (BalancesBelow), (), (_staysInPlace))
};
