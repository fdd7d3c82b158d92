#pragma once
#include "Engine/Engine.h"

// The playground's own keys, and the panel that names them: day and evening, the language, all widgets.
class PlaygroundMenu : public Component {
public:
    void Toggle();  // the panel, with the cursor free
    void SwitchDaylight();
    void SwitchLanguage();
    void ShowWidgets();
    void Jump();  // and these for those who have no keys
    void Fire();
    void Reload();
    void SwitchView();

private:
    Ref<SceneObject> _panel;
    Ref<SceneObject> _widgets;  // all of them, while they are shown

    void OnFrame() override;

    DESCRIBE(PlaygroundMenu, (Component), (Toggle, SwitchDaylight, SwitchLanguage, ShowWidgets, Jump, Fire, Reload, SwitchView), (_panel))
};
