#pragma once
#include "MenuBase.h"

// The battle stands still, or goes on behind it when others play too. From here one comes to the options and out.
class PauseMenu : public MenuBase {
public:
    MenuType Type() const override { return MenuType::Pause; }

private:
    DESCRIBE(PauseMenu, (MenuBase), ())
};
