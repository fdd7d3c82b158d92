#pragma once
#include "Engine/Engine.h"

// Shows the table of the match over the battle for as long as the key of the menu is held; a short press is one for the
// menu. On a phone a button switches it.
class ScoreSwitch : public Component {
public:
    void Switch() { _board->SetActive(!_board->OwnActive()); }
    // What has to be answered comes before it.
    static void Close() {
        if (_shown) _shown->SetActive(false);
    }
    static bool IsShown() { return _shown && _shown->IsActive(); }  // what else stands there makes room

private:
    static inline Ref<SceneObject> _shown;
    Ref<SceneObject> _board;
    double _pressed = 0;
    bool _held = false;  // the key has opened it

    void OnCreated() override { _shown = _board; }
    void OnFrame() override;

    DESCRIBE(ScoreSwitch, (Component), (Switch), (_board))
};
