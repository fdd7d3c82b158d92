#pragma once
#include "ScoreRows.h"

// The table of a running match, the best first; with two sides that of this machine's player stands on the right.
// It follows the match for as long as it is seen.
class Scoreboard : public Component {
    Ref<ScoreRows> _players, _others;  // others: the other side

    void OnCreated() override;
    void OnActivated() override { Fill(); }
    void Fill() const;

    DESCRIBE(Scoreboard, (Component), (), (_players, _others))
};

// Shows it over the battle for as long as the key of the menu is held; a short press is one for the menu. On a phone a button switches it.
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
