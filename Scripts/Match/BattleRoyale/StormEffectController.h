#pragma once
#include "Engine/Drawing/Surroundings.h"
#include "Engine/Engine.h"

// What is there only while the player, or whom he watches, stands in the storm: its flickering air, its rain, the hole
// in the sky that all is drawn to, and the word to run. The day stands still meanwhile.
class StormEffectController : public Component {
public:
    static inline Ref<StormEffectController> instance;

    void ActivateEffects(bool state);

private:
    Ref<SceneObject> hole;
    std::vector<Ref<SceneObject>> activateGO;
    Ref<Surroundings> _air;
    Color ambientColor;
    bool _isOn = false;
    double _warned = -100;

    void OnCreated() override;
    void PlaceHole() const;
    Routine BlinkLight();
    void Warn();
    void TakeBackWarning();  // he has died

    DESCRIBE(StormEffectController, (Component), (ActivateEffects), (hole, activateGO, _air, ambientColor))
};
