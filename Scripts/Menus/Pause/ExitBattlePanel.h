#pragma once
#include "Engine/Interface/Interface.h"
#include "MenuBase.h"

// Asks whether to leave a battle, and leads out of it.
class ExitBattlePanel : public MenuBase {
public:
    void OnQuitBattle();

    static void ExitBattle();  // into the garage

private:
    Ref<Label> _whatItMeans;

    void OnFrame() override;

    DESCRIBE(ExitBattlePanel, (MenuBase), (OnQuitBattle, ExitBattle), (_whatItMeans))
};
