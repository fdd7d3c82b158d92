#pragma once
#include "Engine/Engine.h"

// Shows the table of the match over the battle for as long as the key of the menu is held; a short press is one for the menu. On a phone a button switches it.
class ScoreSwitch : public Component {
public:
    void Switch() { _board->SetActive(!_board->OwnActive()); }

private:
    Ref<SceneObject> _board;
    double _pressed = 0;
    bool _held = false;  // the key has opened it

    void OnFrame() override;

    DESCRIBE(ScoreSwitch, (Component), (Switch), (_board))
};
