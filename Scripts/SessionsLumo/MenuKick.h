#pragma once
#include "Engine/Interface/Label.h"

// Tells the player that he was sent away. All that is left is to end the game.
class MenuKick : public Component {
public:
    void Exit();

private:
    Ref<Label> _text;

    void OnCreated() override;

    DESCRIBE(MenuKick, (Component), (Exit), (_text))
};
