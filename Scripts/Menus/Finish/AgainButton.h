#pragma once
#include "Engine/Interface/Button.h"

// The button that leads from the result into the next match. Whom a leader takes along reads so in its place. When all
// matches have ended with the game of a guest's host, it waits for him, and then leads home, where his squad is.
class AgainButton : public Component {
public:
    bool LeadsHome() const { return _isHostBack; }

private:
    Ref<Button> _button;
    Ref<SceneObject> _led;  // in its place
    bool _waits = false, _isHostBack = false;

    void OnCreated() override { Start(LookForHost()); }
    void OnFrame() override;
    Routine LookForHost();
    void Show(const char* text);

    DESCRIBE(AgainButton, (Component), (), (_button, _led))
};
