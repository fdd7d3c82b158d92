#pragma once
#include "MenuBase.h"

// The ways into a battle: those that work.
class QuickBattlePanel : public MenuBase {
public:
    MenuType Type() const override { return MenuType::QuickBattle; }
    void OnArenaClick();
    void OnPracticeClick();

private:
    DESCRIBE(QuickBattlePanel, (MenuBase), (OnArenaClick, OnPracticeClick))
};
