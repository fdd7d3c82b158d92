#pragma once
#include "MenuBase.h"
#include "PanelUserCurrency.h"

// The player's balances on a menu. Those below it would show through, and are away as long as it is there.
class MenuBalances : public Component {
    Ref<PanelUserCurrency> _below;
    bool _staysInPlace = false;  // where those stood

    void OnActivated() override {
        _below = PanelUserCurrency::Instance();
        if (!_below) return;
        _below->Object()->SetActive(false);
        if (_staysInPlace) Object()->Get<Widget>()->right.offset = _below->Object()->Parent()->Get<Widget>()->right.offset;
    }
    void OnDeactivated() override {
        if (_below) _below->Object()->SetActive(true);
    }
    void OnFirstRun() override { PanelUserCurrency::Add(Object(), Object()->GetAbove<MenuBase>()->BaseLayer() + 1); }

    DESCRIBE(MenuBalances, (Component), (), (_staysInPlace))
};
