#pragma once
#include "MenuBase.h"

// Asks whether to leave a battle, and leads out of it.
class ExitBattlePanel : public MenuBase {
public:
    void OnQuitBattle();

    // The one way out of a running battle, into the garage. A second call on the way there does nothing.
    static void ExitBattle();

private:
    DESCRIBE(ExitBattlePanel, (MenuBase), (OnQuitBattle, ExitBattle))
};
