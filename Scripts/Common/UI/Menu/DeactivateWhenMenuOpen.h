#pragma once
#include "MenuController.h"

// Something that is only there while no menu is open.
class DeactivateWhenMenuOpen : public Component {
    bool isActiv = false;  // it does so
    Ref<SceneObject> forDeactivate;

    void OnCreated() override { SetEnabled(bool(forDeactivate)); }
    void OnFrame() override {
        if (isActiv) forDeactivate->SetActive(!MenuController::IsAnyOpened());
    }

    DESCRIBE(DeactivateWhenMenuOpen, (Component), (), (isActiv, forDeactivate))
};
