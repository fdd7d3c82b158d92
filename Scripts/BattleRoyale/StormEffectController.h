#pragma once
#include "Engine/Engine.h"

// What is there only while the player, or whom he watches, stands in the storm: its sky, its air, its rain, and the word to run.
class StormEffectController : public Component {
public:
    static inline Ref<StormEffectController> instance;

    void ActivateEffects(bool state);

private:
    std::vector<Ref<SceneObject>> activateGO;
    bool _isOn = false;
    double _warned = -100;

    void OnCreated() override { instance = this; }

    DESCRIBE(StormEffectController, (Component), (ActivateEffects), (activateGO))
};
