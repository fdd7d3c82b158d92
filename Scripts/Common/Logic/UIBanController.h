#pragma once
#include "Engine/Engine.h"

// The panel that a banned player sees on the start screen: the first child of its object.
class UIBanController : public Component {
public:
    static void SetActive(bool active) {
        if (banPanelStatic) banPanelStatic->SetActive(active);
    }

private:
    static inline Ref<SceneObject> banPanelStatic;
    void OnCreated() override { banPanelStatic = Object()->Child(0); }

    DESCRIBE(UIBanController, (Component), ())
};
