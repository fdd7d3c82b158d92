#pragma once
#include "LevelLoader.h"
#include "MenuBase.h"

// The way into battle. So far it leads to the practice ground.
class PracticePanel : public MenuBase {
public:
    MenuType Type() const override { return MenuType::QuickBattle; }
    void Practice() { LevelLoader::LoadLevel("Playground"); }

private:
    DESCRIBE(PracticePanel, (MenuBase), (Practice))
};
