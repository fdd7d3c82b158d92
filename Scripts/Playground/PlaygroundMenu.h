#pragma once
#include "Engine/Engine.h"

// The playground's own keys, and the panel that names them: day and evening, the language, all widgets. Whoever came from the garage finds
// the way back to it there.
class PlaygroundMenu : public Component {
public:
    void Toggle();  // the panel, with the cursor free
    void SwitchDaylight();
    void SwitchLanguage();
    void ShowWidgets();
    void Leave();
    void Jump();  // and these for those who have no keys
    void Fire();
    void Reload();
    void SwitchView();

private:
    Ref<SceneObject> _panel, _tools, _leave;
    Ref<SceneObject> _widgets;  // all of them, while they are shown

    void OnCreated() override;
    void OnFrame() override;

    DESCRIBE(PlaygroundMenu, (Component), (Toggle, SwitchDaylight, SwitchLanguage, ShowWidgets, Leave, Jump, Fire, Reload, SwitchView), (_panel, _tools, _leave))
};
