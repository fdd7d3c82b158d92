#pragma once
#include "Engine/Interface/Label.h"
#include "MenuBase.h"

// What the booster brings, and how long it still does. With its end it closes.
class KorBaffPanel : public MenuBase {
private:
    Ref<Label> _mainText, _goldLabel, _expLabel;

    void OnShow() override { Start(CountDown()); }
    Routine CountDown();

    DESCRIBE(KorBaffPanel, (MenuBase), (), (_mainText, _goldLabel, _expLabel))
};
