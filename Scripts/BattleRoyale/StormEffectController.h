#pragma once
#include "Engine/Engine.h"

// What is there only while the player, or whom he watches, stands in the storm: its sky, its air, its rain.
class StormEffectController : public Component {
public:
    static inline Ref<StormEffectController> instance;

    void ActivateEffects(bool state) {
        for (const Ref<SceneObject>& one : activateGO) one->SetActive(state);
    }

private:
    std::vector<Ref<SceneObject>> activateGO;

    void OnCreated() override { instance = this; }

    DESCRIBE(StormEffectController, (Component), (ActivateEffects), (activateGO))
};
