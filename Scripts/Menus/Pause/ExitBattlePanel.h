#pragma once
#include "Engine/Interface/Interface.h"
#include "MenuBase.h"

// Asks whether to leave a battle, and leads out of it.
class ExitBattlePanel : public MenuBase {
public:
    void OnQuitBattle();

    // The one way out of a running battle, into the garage. A second call on the way there does nothing.
    static void ExitBattle();

private:
    Ref<Label> _whatItMeans;

    void OnShow() override;

    DESCRIBE(ExitBattlePanel, (MenuBase), (OnQuitBattle, ExitBattle), (_whatItMeans))
};
