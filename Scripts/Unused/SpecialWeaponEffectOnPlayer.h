#pragma once
#include "PlayerSpeedController.h"

// What a weapon may do to the player besides hurting him. Cold makes him half as fast for some seconds.
class SpecialWeaponEffectOnPlayer : public Component {
public:
    void StartFreeze(float seconds) {
        StopFreeze();
        _freeze = Start(Freeze(seconds));
    }
    void StopFreeze() {
        _freeze.Stop();
        Thaw();
    }

private:
    Routine _freeze;
    Ref<SceneObject> _ice;

    void OnDeactivated() override { StopFreeze(); }
    Routine Freeze(float seconds) {
        PlayerSpeedController::SetMod(SpeedMods::FREEZE, 0.5f);
        _ice = Copy("Effects/freezing", Object());
        co_await RealSeconds(seconds);
        Thaw();
    }
    void Thaw() {
        if (_ice) _ice->Destroy();
        PlayerSpeedController::RemoveMod(SpeedMods::FREEZE);
    }

    DESCRIBE(SpecialWeaponEffectOnPlayer, (Component), (StartFreeze, StopFreeze))
};
