#pragma once
#include "Engine/Engine.h"

// The crosshair: four bars that stand as far apart as the weapon spreads, and jump at each shot. What it shows is what
// the weapon does. Whoever has the weapon's own sight before his eye aims by that.
class SightController : public Component {
public:
    static inline Ref<SightController> instance;

    float gunSpread = 0;  // of the weapon in the hand, in units of a screen 720 high

    void OnShoot(float kick) { _diffuse = std::min(_diffuse + kick, maxDiffuse); }

private:
    static constexpr float diffuseCooldownSpeed = 22, maxDiffuse = 18;
    Ref<SceneObject> upSight, leftSight, rightSight, bottomSight;
    float _diffuse = 0, _away = 0;

    void OnCreated() override;
    void OnAfterUpdates() override;  // when this frame's shots are done

    DESCRIBE(SightController, (Component), (gunSpread, OnShoot), (upSight, leftSight, rightSight, bottomSight))
};
