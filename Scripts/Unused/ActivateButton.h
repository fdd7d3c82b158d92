#pragma once
#include "Engine/Engine.h"
#include "Engine/Input/Input.h"

// Switches objects on and off when it is pressed, by a button or a key, and others whenever it comes.
class ActivateButton : public Component {
public:
    void Press() { Switch(activateObjects, deactivateObjects); }

private:
    using Objects = std::vector<Ref<SceneObject>>;
    Objects activateObjects, deactivateObjects, activateEnableAwakeObjects, deactivateEnableObjects;
    Key key = Key::None;

    void OnActivated() override { Switch(activateEnableAwakeObjects, deactivateEnableObjects); }
    void OnFrame() override {
        if (key != Key::None && Input::WentDown(key)) Press();
    }
    static void Switch(const Objects& on, const Objects& off) {
        for (const auto& object : on)
            if (object) object->SetActive(true);
        for (const auto& object : off)
            if (object) object->SetActive(false);
    }

    DESCRIBE(ActivateButton, (Component), (Press),
        (activateObjects, deactivateObjects, activateEnableAwakeObjects, deactivateEnableObjects, key))
};
