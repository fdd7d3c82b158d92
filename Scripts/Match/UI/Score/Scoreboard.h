#pragma once
#include "ScoreRows.h"

// The table of a running match, the best first; with two sides that of this machine's player stands on the right.
// It follows the match for as long as it is seen.
class Scoreboard : public Component {
    Ref<ScoreRows> _players, _others;  // others: the other side
    // Two, in place of _players where those have no room below each other; none: there they scroll.
    std::vector<Ref<ScoreRows>> _halves;
    Ref<SceneObject> _mates;  // says that only the player's side is listed there

    void OnCreated() override;
    void OnActivated() override { Fill(); }
    void Fill() const;

    DESCRIBE(Scoreboard, (Component), (), (_players, _others, _halves, _mates))
};
