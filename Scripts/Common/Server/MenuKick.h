#pragma once
#include "Engine/Interface/Label.h"
#include "Engine/Time/RunState.h"

// Tells the player that he was sent away, and why. All that is left is to end the game.
class MenuKick : public Component {
public:
    static inline std::string reason = "0783";  // the key of its text
    BEGINS_ANEW(reason)
    void Exit();

private:
    Ref<Label> _text;

    void OnCreated() override;

    DESCRIBE(MenuKick, (Component), (Exit), (_text))
};
