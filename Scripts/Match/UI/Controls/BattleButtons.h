#pragma once
#include "Engine/Engine.h"

// What the buttons on a phone do for the player's character; BattleKeys does the same for keys.
class BattleButtons : public Component {
public:
    static void Jump();
    static void Reload();
    static void TurnScope();
    static void SwitchView();
    static bool RefuseTooEarly();  // to craft and to build, before the landing: then he hears and reads so
    static void Craft();
    static void Build();

private:
    DESCRIBE(BattleButtons, (Component), (Jump, Reload, TurnScope, SwitchView, Craft, Build))
};
