#pragma once
#include "Engine/Engine.h"
#include "Engine/Interface/Interface.h"

// The rounds of the weapon in the player's hand: in it, and in
// his pocket. When few are left the number turns red and beats.
class AmmoDisplay : public Component {
private:
    Ref<SceneObject> pad_ammo;
    Ref<Label> txt_ammo, _carried;
    float _ammoScalingSpeed = 10, _ammoScalingSinCoef = 0.15f, _ammoScalingDefScale = 1.1f;
    bool _warns = false;

    void OnAfterUpdates() override;
    void Warn(bool needWarning);

    DESCRIBE(AmmoDisplay, (Component), (),
        (pad_ammo, txt_ammo, _carried, _ammoScalingSpeed, _ammoScalingSinCoef, _ammoScalingDefScale))
};
